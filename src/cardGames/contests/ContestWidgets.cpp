#include "cardGames/contests/ContestWidgets.h"

#include "common/widgets/InfoBubbleContainer.h"
#include "engine/data/NextFullSecond.h"
#include "foundation/DateUtils.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(ContestJackPotView)
REGISTER_COMPONENT(ContestTimerView, m_timer_text, m_length_text, m_calculating_mask)
REGISTER_COMPONENT(ContestTableView, m_buyIns, m_infoBubbleContainer)

using Status = Contest::ContestStatus;

std::string ContestRankText(int rank)
{
    return rank == 0 ? "---" : std::to_string(rank);
}

// --- the pool

void ContestJackPotView::SetData(const std::shared_ptr<Contest>& contest)
{
    if (m_contest)
        m_contest->OnContestDynamicDataUpdated.Remove(this, &ContestJackPotView::OnEnabled);
    m_contest = contest;
    m_contest->OnContestDynamicDataUpdated.Add(this, &ContestJackPotView::OnEnabled);
    OnEnabled();
}

void ContestJackPotView::OnEnabled()
{
    if (m_contest)
        m_count = CountUp();
}

Routine ContestJackPotView::CountUp()
{
    constexpr double step = 0.03;
    const auto label = Get<ui::LabelBase>();
    while (true) {
        const ContestJackpot& jackpot = m_contest->m_contest_jackpot;
        const int64_t value = jackpot.ShownValue();
        label->SetText(wording::Coins(value));
        if (m_contest->m_status != Status::Ongoing || value == jackpot.m_curr_value)
            co_return;
        co_await Seconds(step);
    }
}

// --- the time

void ContestTimerView::SetData(const std::shared_ptr<Contest>& contest)
{
    m_contest = contest;
    if (m_length_text)
        m_length_text->SetText("Lasts " + wording::Duration(contest->m_duration_sec));
    OnEnabled();
}

void ContestTimerView::OnEnabled()
{
    if (m_contest)
        m_timer = CountDown();
}

Routine ContestTimerView::CountDown()
{
    if (m_calculating_mask)
        m_calculating_mask->SetActive(false);
    m_timer_text->Object()->SetActive(true);
    const bool isOver = m_contest->m_status == Status::Completed;
    m_timer_text->SetColour(ui::Theme::GetColour(isOver ? "sand" : "cream"));
    while (!isOver) {
        const int64_t seconds = DateUtils::TotalSeconds(m_contest->m_time_to_switch_status);
        if (seconds <= 0)
            break;
        m_timer_text->SetText(wording::TimeLeft(seconds));
        co_await engine::data::NextFullSecond();
    }
    m_timer_text->SetText("---");
    if (m_contest->m_status == Status::Ongoing && m_calculating_mask) {
        m_calculating_mask->SetActive(true);
        m_timer_text->Object()->SetActive(false);
    }
}

// --- the tables

void ContestTableView::SetData(const Contest& contest)
{
    const TableFilterData& filter = *contest.m_tableFilterData;
    std::string text = wording::ShortAmount(filter.m_minBuyIn);
    if (filter.m_minBuyIn != filter.m_maxBuyIn)
        text += " to " + wording::ShortAmount(filter.m_maxBuyIn);
    m_buyIns->SetText(Format(m_buyIns->Pattern(), text));
}

void ContestTableView::HideAvailable()
{
    if (m_infoBubbleContainer)
        m_infoBubbleContainer->Hide();
}

}
