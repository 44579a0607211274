// The bar below a list of many pages: it tells how many there are and lets the user turn them.
#pragma once
#include <QWidget>
#include <algorithm>
#include <memory>

class Ui_CTargetPageController;

namespace quorvex {

inline constexpr int s_pageSize = 20; // entries on one page
struct Page {
    int first, end; // entries of the list
};
inline Page CutPage(int page, int entries, int size = s_pageSize) // the pages count from 1; empty behind the last one
{
    const int first = std::min((page - 1) * size, entries);
    return {first, std::min(first + size, entries)};
}
inline int CountPages(int entries, int size = s_pageSize) { return entries / size + (entries % size > 0); }

class CTargetPageController : public QWidget {
    Q_OBJECT

public:
    explicit CTargetPageController(QWidget* parent = nullptr);
    ~CTargetPageController() override;
    void SetPageInfo(int pages, int records); // of a new list; tells that its first page is to be shown
    void ShowPage(int page);                  // for a page that is on the screen already: no signal
    int Walk(int entry, int step);            // returns where this leads from the entry, and turns to its page

signals:
    void SignalPageChanged(uint iPage); // to be shown

private:
    void TurnTo(int page);
    void OnJump();

    std::unique_ptr<Ui_CTargetPageController> m_ui;
    int m_page = 0, m_pageCount = 0, m_entries = 0;
};

} // namespace quorvex
