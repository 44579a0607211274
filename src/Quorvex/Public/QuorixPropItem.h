// One attribute of a target on a card or in a detail window: its picture on a tile, its name below, and for clothes
// their colour in the corner. Six stand on a card, and cards come fast: it paints itself instead of having parts.
#pragma once
#include "Quorvex/Public/SvgImgBgWid.h"

class QLabel;

namespace quorvex {

class CQuorixPropItem : public CSvgImgBgWid {
    Q_OBJECT

public:
    explicit CQuorixPropItem(QWidget* parent = nullptr);

    // Selected: the attribute is known. Whatever is set takes the colour away.
    void SetAttribute(const QString& text, bool selected);
    void SetIcon(const QString& svgPath, bool selected); // empty: no picture, the tile stays as it was
    void SetNumber(int value);                           // over the picture; only 1 to 255 are shown
    void SetIconText(const QString& text);               // instead of the picture
    void SetTitle(const QString& text);
    void SetTitleVisible(bool visible);   // else the tile has its room
    void SetPictureVisible(bool visible); // with its title; the room stays
    void ColorStyleSheet(int colourCode); // as in the alarm's records

protected:
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;

private:
    void ShowTitle(const QString& text, bool selected);
    void PlaceParts();

    QLabel* m_title = nullptr; // once it is seen
    QString m_titleText;
    bool m_isTitleVisible = true, m_isTitleSelected = false, m_isSelected = false;
    QRect m_tile;
    int m_colourCode = 0;
};

} // namespace quorvex
