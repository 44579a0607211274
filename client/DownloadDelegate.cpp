/*
 * Paints a row of the download list and tells which part of it is under the mouse. Room computes
 * the rectangles of the parts from the row and the font; painting, hit tests, tips and the row
 * height take them from there, so a part is found where it is drawn. Texts and progress are read
 * from the model's roles at each call. Which part is hovered, pressed or focused is not found out
 * here: the list writes that into the public fields, and the paint methods read it.
 */
#include "DownloadDelegate.h"
#include "KestGUIToolkit/PushButton.h"
#include "KestGUIToolkit/ToolTip.h"
#include "Panelstore/DownloadCentre.h"
#include "PlayWindow/ScreenClass.h"
#include "SizeText.h"
#include <QAbstractItemView>
#include <QDir>
#include <QFileInfo>
#include <QGuiApplication>
#include <QHelpEvent>
#include <QLocale>
#include <QPainter>
#include <QRegularExpression>
#include <QStyleOptionButton>

using Centre = Panelstore::CDownloadCentre;

static Centre::State FindState(const QModelIndex& download)
{
    return Centre::State(download.data(Centre::StateRole).toInt());
}

struct DownloadDelegate::Room { // what a row gives to its parts
    // With a factor of 1 and a row 600 wide, the name goes from 56 to 500, the first button from
    // 504 to 544 and the second from 548 to 588, which leaves 12 to the edge. The 156 taken from
    // the width are these 56, two buttons of 40, two gaps of 4 and the 12.
    Room(const QRect& row, const QFontMetrics& font)
        : ground(row.adjusted(0, 0, 0, -2 * factor)),
          name(ground.left() + 56 * factor, ground.top() + 12 * factor, ground.width() - 156 * factor, font.height()),
          bar(name.left(), name.bottom() + 1 + 6 * factor, name.width(), 4 * factor),
          detail(name.translated(0, bar.bottom() + 1 + 6 * factor - name.top())),
          sign(ground.left() + 16 * factor, 0, 24 * factor, 24 * factor),
          mainButton(name.right() + 1 + 4 * factor, 0, 40 * factor, 36 * factor),
          deleteButton(mainButton.translated(44 * factor, 0))
    {
        for (QRect* part : {&sign, &mainButton, &deleteButton})
            part->moveTop(ground.top() + (ground.height() - part->height()) / 2);
    }
    // Must stay before the rectangles, and these in this order: members are initialised as they
    // are declared, and later rectangles are computed from earlier ones.
    const int factor = quorvex::SizeFactor();
    QRect ground, name, bar, detail, sign, mainButton, deleteButton;
};

DownloadDelegate::DownloadDelegate(QAbstractItemView* list)
    : QStyledItemDelegate(list), m_list(list),
      m_button(new KestGUIToolkit::CPushButton(list)), m_signs{QIcon(":/Quorvex/Look/clock_large.svg"),
                                                           QIcon(":/Quorvex/Look/loads.svg"),
                                                           QIcon(":/Quorvex/Look/pause.svg"),
                                                           QIcon(":/Quorvex/Look/done.svg"),
                                                           QIcon(":/Quorvex/Look/failed.svg")},
      m_pause(":/Kest7310/Menu/Images/Public/Menu/Pause_nor.svg"),
      m_continue(":/Kest7310/Menu/Images/Public/Menu/Preview.svg"), m_folder(":/Quorvex/Look/folder.svg"),
      m_delete(":/Kest7310/Menu/Images/Public/Menu/Clear.svg")
{
    m_button->setFocusPolicy(Qt::NoFocus);
    m_button->hide();
}

DownloadDelegate::Part DownloadDelegate::FindPart(const QRect& row, const QPoint& place) const
{
    // The font moves only the lines of text, not the buttons, so the list's own will do here.
    const Room room(row, m_list->fontMetrics());
    return room.mainButton.contains(place) ? MainButton : room.deleteButton.contains(place) ? DeleteButton : Text;
}

QSize DownloadDelegate::sizeHint(const QStyleOptionViewItem& option, const QModelIndex&) const
{
    const Room room({}, option.fontMetrics);
    // Heights need no real row: with a font 20 high, 12 + 20 + 6 + 4 + 6 + 20 end at 68, and 14
    // more make 82, of which the last 2 are the gap to the next row.
    return {0, room.detail.bottom() + 1 + 14 * room.factor};
}

QString DownloadDelegate::GetName(const QModelIndex& download)
{
    static const QRegularExpression day("^.*, \\d{4}-\\d\\d-\\d\\d "), dot("(?<=\\d\\d)\\.(?=\\d\\d)");
    const QString name = download.data().toString(); // the file's, where clock times can't have their colons
    // The length up to the blank after the day, or 0 if the name has no day; then it is returned
    // as it is. Only what follows is changed: a camera called Gate 10.20 keeps its dot, while
    // 10.15.30 after the day becomes 10:15:30.
    const int times = day.match(name).capturedLength();
    return name.left(times) + (times ? name.mid(times).replace(dot, ":") : name);
}

QString DownloadDelegate::DescribeSize(const QModelIndex& download)
{
    const qint64 size = download.data(Centre::SizeRole).toLongLong();
    const int percent = download.data(Centre::ProgressRole).toInt();
    if (FindState(download) == Centre::Done) return size ? SizeText(size) : QString();
    return percent ? tr("%1 %").arg(percent) : QString();
}

static QString DescribeTimeLeft(int seconds)
{
    // Rounded down: 7259 seconds are 120 minutes left, 7260 are 121 minutes and thus 2 hours.
    // Hours start at 2, so they need no singular.
    const int minutes = seconds / 60;
    if (minutes > 120) return DownloadDelegate::tr("%1 hours left").arg(minutes / 60);
    return minutes < 1 ? DownloadDelegate::tr("less than a minute left")
        : minutes == 1 ? DownloadDelegate::tr("1 minute left")
                       : DownloadDelegate::tr("%1 minutes left").arg(minutes);
}

QString DownloadDelegate::Describe(const QModelIndex& download)
{
    const Centre::State state = FindState(download);
    if (state == Centre::Waiting) return tr("Waits for a free place");
    if (state == Centre::Failed)
        return tr("%1. Continue to try again").arg(download.data(Centre::ReasonRole).toString());
    if (state == Centre::Done) {
        const QString end =
            tr("Done at %1").arg(QLocale::c().toString(download.data(Centre::EndRole).toDateTime(), "HH:mm"));
        const QString path = download.data(Centre::PathRole).toString();
        return path.isEmpty() ? end : end + ". " + QDir::toNativeSeparators(QFileInfo(path).path());
    }

    const qint64 size = download.data(Centre::SizeRole).toLongLong();
    const int percent = download.data(Centre::ProgressRole).toInt(), left = download.data(Centre::LeftRole).toInt();
    const QString all = SizeText(size);
    QString fetched = SizeText(size * percent / 100);
    // SizeText() is taken to give a number, a blank and a unit. The same unit is said once: 1.2 GB
    // and 4.8 GB become 1.2 of 4.8 GB, while 800 MB of 4.8 GB keeps both.
    if (fetched.section(' ', 1) == all.section(' ', 1)) fetched = fetched.section(' ', 0, 0);
    QStringList texts;
    if (size) texts << (percent ? tr("%1 of %2").arg(fetched, all) : all);
    if (state == Centre::Paused) return (QStringList(tr("Paused")) + texts).join(". ");
    if (left >= 0) texts << DescribeTimeLeft(left);
    // Without any progress, a size alone would not tell that the download runs. If size and time
    // left are both unknown, the text would even be empty.
    if (!percent || texts.isEmpty()) texts.prepend(tr("Downloading"));
    return texts.join(", ");
}

struct DownloadDelegate::Line { // one that is too long ends in an ellipsis, the tip has all of it
    QRect place;
    QFont font;
    QString text;
    QString ShownText() const { return QFontMetrics(font).elidedText(text, Qt::ElideRight, place.width()); }
};

std::array<DownloadDelegate::Line, 2> DownloadDelegate::FindLines(
    const Room& room, const QStyleOptionViewItem& option, const QModelIndex& download)
{
    QFont bold = option.font;
    bold.setWeight(QFont::Medium);
    // The size stands at the right end of the name's line, so the name gives up its width and a
    // gap; without a size it has the whole line.
    const int size = option.fontMetrics.horizontalAdvance(DescribeSize(download)), gap = size ? 16 * room.factor : 0;
    return {Line{room.name.adjusted(0, 0, -size - gap, 0), bold, GetName(download)},
        Line{room.detail, option.font, Describe(download)}};
}

void DownloadDelegate::paint(QPainter* painter, const QStyleOptionViewItem& option, const QModelIndex& index) const
{
    const Room room(option.rect, option.fontMetrics);
    const Centre::State state = FindState(index);
    painter->save();
    painter->setRenderHint(QPainter::Antialiasing);
    PaintBoxes(painter, room, index);
    // The icons in m_signs must be in the order of Centre::State, whose value is the index.
    m_signs[state].paint(painter, room.sign);
    painter->setPen(option.palette.color(QPalette::Text));
    // Drawn before the font changes to that of the name, as FindLines() has measured this text in
    // the normal font.
    painter->drawText(room.name, Qt::AlignRight | Qt::AlignVCenter, DescribeSize(index));
    const auto [name, detail] = FindLines(room, option, index);
    painter->drawText(detail.place, Qt::AlignVCenter | Qt::TextSingleLine, detail.ShownText());
    painter->setPen(QGuiApplication::palette().color(QPalette::Text)); // style sheets have made the own one fainter
    painter->setFont(name.font);
    painter->drawText(name.place, Qt::AlignVCenter | Qt::TextSingleLine, name.ShownText());
    painter->restore();
    const QIcon& first = state == Centre::Done ? m_folder : state <= Centre::Running ? m_pause : m_continue;
    PaintButton(painter, room.mainButton, first, {index, MainButton});
    PaintButton(painter, room.deleteButton, m_delete, {index, DeleteButton});
}

void DownloadDelegate::PaintBoxes(QPainter* painter, const Room& room, const QModelIndex& download) const
{
    const QPalette colours = QGuiApplication::palette();
    const auto paint = [&](const QRect& box, int corner, const QBrush& brush) {
        painter->setBrush(brush);
        painter->drawRoundedRect(box, corner * room.factor, corner * room.factor);
    };
    painter->setPen(Qt::NoPen);
    // The focus frame is a box in the highlight colour that shows around the smaller one painted
    // over it. Without the focus, edge is 0 and the second box fills the ground.
    const int edge = IsFocused({download, Text}) ? room.factor : 0;
    if (edge) paint(room.ground, 4, colours.highlight());
    paint(room.ground.adjusted(edge, edge, -edge, -edge), 4, colours.window());
    const Centre::State state = FindState(download);
    // A finished row has no bar, but the room for it stays empty, since the rows are equally high.
    if (state == Centre::Done) return;
    QRect done = room.bar;
    done.setWidth(done.width() * download.data(Centre::ProgressRole).toInt() / 100);
    paint(room.bar, 2, colours.base());
    const bool isActive = state <= Centre::Running;
    if (!done.isEmpty())
        paint(done, 2, isActive ? colours.highlight() : colours.brush(QPalette::Disabled, QPalette::Text));
}

bool DownloadDelegate::IsFocused(const Place& place) const
{
    return focus.IsSeen() && m_list->currentIndex() == place.row && focused == place.part;
}

void DownloadDelegate::PaintButton(QPainter* painter, const QRect& room, const QIcon& icon, const Place& place) const
{
    QStyleOptionButton button;
    // The hidden button gives palette and font and, as the widget passed to the style, also its
    // style sheet. Its own state says nothing about the row, so the three flags are set anew
    // below.
    button.initFrom(m_button);
    button.rect = room;
    button.icon = icon;
    button.iconSize = QSize(24, 24) * quorvex::SizeFactor();
    button.state.setFlag(QStyle::State_MouseOver, hovered == place);
    // The button comes up again while the mouse is dragged off it, as a release there does
    // nothing.
    button.state.setFlag(QStyle::State_Sunken, pressed == place && hovered == place);
    button.state.setFlag(QStyle::State_HasFocus, IsFocused(place));
    m_button->style()->drawControl(QStyle::CE_PushButton, &button, painter, m_button);
}

bool DownloadDelegate::helpEvent(
    QHelpEvent* event, QAbstractItemView* view, const QStyleOptionViewItem& option, const QModelIndex& index)
{
    if (event->type() != QEvent::ToolTip) return QStyledItemDelegate::helpEvent(event, view, option, index);
    const Centre::State state = FindState(index);
    const bool isDone = state == Centre::Done;
    QStringList texts;
    switch (FindPart(option.rect, event->pos())) {
    case MainButton:
        texts += isDone ? tr("Show in folder") : state <= Centre::Running ? tr("Pause") : tr("Continue");
        break;
    case DeleteButton: texts += isDone ? tr("Remove from this list") : tr("Delete"); break; // the file stays
    case Text:
        for (const Line& line : FindLines(Room(option.rect, option.fontMetrics), option, index))
            if (line.place.contains(event->pos()) && line.ShownText() != line.text) texts += line.text;
        if (isDone) texts += QDir::toNativeSeparators(index.data(Centre::PathRole).toString());
    }
    KestGUIToolkit::CToolTip::ShowText(event->globalPos(), texts.join('\n'), view->parentWidget());
    return true;
}
