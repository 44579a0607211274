#pragma once
#include "JSONStruct/Alarm/Picture.h"
#include "Quorvex/Public/SizedWindow.h"

namespace quorvex {

struct Scene {
    std::shared_ptr<const protocol::PicBinary> picture;
    protocol::PictureRect target; // empty when it isn't known
};

class SceneWindow : public SizedWindow { // a scene as large as it gets beside the matches, the target in a frame
    Q_OBJECT

public:
    SceneWindow(QWidget* parent, const QString& title, const Scene& scene, QSize screen);
};

} // namespace quorvex
