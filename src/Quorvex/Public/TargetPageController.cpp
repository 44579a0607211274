/*
 * Keeps the current page and lets buttons, an edit field or Walk change it. They all go through
 * TurnTo, which updates the bar with ShowPage and then emits the signal. SetPageInfo has to come
 * first, since page and count start at 0.
 */
#include "Quorvex/Public/TargetPageController.h"
#include "ui_CTargetPageController.h"
#include <QRegularExpressionValidator>

namespace quorvex {

CTargetPageController::CTargetPageController(QWidget* parent)
    : QWidget(parent), m_ui(std::make_unique<Ui_CTargetPageController>())
{
    m_ui->setupUi(this);
    const auto add = [this](QPushButton* button, const QString& name, auto findPage) {
        button->setToolTip(name);
        // The target page is worked out at the click, not here. TurnTo checks no range; the
        // buttons rely on ShowPage disabling them at either end.
        connect(button, &QPushButton::clicked, this, [this, findPage] { TurnTo(findPage()); });
    };
    add(m_ui->pHomePageBtn, tr("FirstPage"), [] { return 1; });
    add(m_ui->pPreviousBtn, tr("PrevPage"), [this] { return m_page - 1; });
    add(m_ui->pNextBtn, tr("NextPage"), [this] { return m_page + 1; });
    add(m_ui->pLastPageBtn, tr("LastPage"), [this] { return m_pageCount; });
    m_ui->pPageEdit->setValidator(new QRegularExpressionValidator(QRegularExpression("[0-9]*"), this));
    connect(m_ui->pPageEdit, &QLineEdit::returnPressed, this, &CTargetPageController::OnJump);
    // Comes after returnPressed, so it shows the new page after a valid jump and otherwise
    // replaces the input by the current one.
    connect(m_ui->pPageEdit, &QLineEdit::editingFinished, this, [this] { ShowPage(m_page); });
}

CTargetPageController::~CTargetPageController() = default;

void CTargetPageController::SetPageInfo(int pages, int records)
{
    m_entries = records;
    // An empty list still has page 1, with all four buttons disabled.
    m_pageCount = std::max(1, pages);
    m_ui->pSumLabel->setText(tr("AllIn") + ' ' + QString::number(records) + ' ' + tr("Records"));
    m_ui->pTotalPageLabel->setText(QString("/%1").arg(m_pageCount) + tr("Page"));
    TurnTo(1);
}

int CTargetPageController::Walk(int entry, int step)
{
    const auto findPage = [](int entry) { return entry / s_pageSize + 1; };
    // Entries count from 0: from 19, a step of 1 leads to 20 and turns to page 2. If page 3 is
    // shown instead of the entry's own, the walk starts at its first entry, 40.
    const int next = findPage(entry) == m_page ? entry + step : CutPage(m_page, m_entries).first; // it was turned
    if (next < 0 || next >= m_entries) return entry;
    if (findPage(next) != m_page) TurnTo(findPage(next));
    return next;
}

void CTargetPageController::ShowPage(int page)
{
    m_page = page;
    for (QWidget* button : {m_ui->pHomePageBtn, m_ui->pPreviousBtn}) button->setEnabled(page != 1);
    for (QWidget* button : {m_ui->pNextBtn, m_ui->pLastPageBtn}) button->setEnabled(page != m_pageCount);
    m_ui->pPageEdit->setText(QString::number(page));
}

void CTargetPageController::TurnTo(int page)
{
    ShowPage(page);
    emit SignalPageChanged(uint(page));
}

void CTargetPageController::OnJump()
{
    // Empty or overflowing input gives 0 and fails the range check.
    const int page = m_ui->pPageEdit->text().toInt();
    if (page >= 1 && page <= m_pageCount && page != m_page) TurnTo(page);
}

} // namespace quorvex
