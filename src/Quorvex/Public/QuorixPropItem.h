// One attribute of a target on a card or in a detail window: its picture on a tile, its name below, and for clothes
// their colour in the corner.
#pragma once
#include "Quorvex/Public/ScreenSized.h"
#include <memory>

class QLabel;
class Ui_QuorixPropItem;

namespace quorvex {

class CQuorixPropItem : public QWidget, public ScreenSized<CQuorixPropItem> {
    Q_OBJECT

public:
    explicit CQuorixPropItem(QWidget* parent = nullptr);
    ~CQuorixPropItem() override;

    // Selected: the attribute is known. Whatever is set takes the colour away.
    void SetAttribute(const QString& text, bool selected);
    void SetIcon(const QString& svgPath, bool selected); // empty: no picture, the tile stays as it was
    void SetNumber(int value);                           // under the picture; only 1 to 255 are shown
    void SetIconText(const QString& text);               // instead of the picture
    void SetTitle(const QString& text);
    void SetTitleVisible(bool visible);
    void SetPictureVisible(bool visible); // with title and colour; the room stays
    void ColorStyleSheet(int colourCode); // as in the alarm's records; the item must have its size

private:
    void NameTitle(bool selected);
    void ShowTile(bool selected);

    std::unique_ptr<Ui_QuorixPropItem> m_ui;
    QLabel* m_swatch;
};

} // namespace quorvex
