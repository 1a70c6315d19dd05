/*
 * Implements the small widgets of the match summaries: a count that runs up, a label for coins, a
 * star with a multiplier, and a tooltip switch. The star has a lit and a dimmed look; Init chooses
 * the first one, and LightUp and DisableAnim change it afterwards.
 */
#include "cardGames/endGame/SummaryWidgets.h"

#include "common/base/FormatUtils.h"
#include "engine/data/Random.h"
#include "engine/ui/Effects.h"
#include "engine/ui/Theme.h"
#include "foundation/Wording.h"

namespace cardGames {

// --- counted rows

REGISTER_COMPONENT(AwardSummaryItem, m_awardIcon, m_awardText)

void AwardSummaryItem::ChangeCount(int64_t count, bool isAmount)
{
    if (!Object()->IsShown())
        return;
    m_awardText->SetText(isAmount ? "0" : wording::Times(0));
    // Larger counts run longer, from 0.5 to 2 seconds. The random extra keeps rows with similar
    // counts from running in step.
    const double fullTime = count < 2 ? 0.5 : count < 10 ? 1 : 2;
    m_countRoutine = CountTo(count, isAmount, fullTime + engine::data::Random::Shared().Next(201) / 1000.0);
}

// It follows the clock, because a large count has more steps than there are frames.
Routine AwardSummaryItem::CountTo(int64_t count, bool isAmount, double fullTime)
{
    const double start = Clock::Now();
    // A count of 0 skips the loop, which also avoids dividing by it, and leaves the zero that
    // ChangeCount wrote.
    for (int64_t shown = 0; shown < count;) {
        const double unit = fullTime / double(count);
        co_await Seconds(unit);
        // With 1000 in 2 seconds a unit is 2 ms, so a frame of 16 ms moves the number by about 8.
        // The lower bound of one more than before guarantees progress, and the upper one ends
        // exactly on the count.
        shown = std::clamp(int64_t((Clock::Now() - start) / unit), shown + 1, count);
        m_awardText->SetText(isAmount ? wording::Amount(shown) : wording::Times(double(shown)));
        // The pulse lasts no longer than one unit, so it can end before the next step starts it
        // again.
        motion::Scale(m_awardIcon->Object(), 1, std::min(unit, 0.18)).From(1.2F);
    }
}

REGISTER_COMPONENT(SimpleSummary)

void SimpleSummary::Show(int64_t awardQuantity, bool isAmount)
{
    ChangeCount(awardQuantity, isAmount);
    motion::Fade(Object(), 1, 0.5).From(0.F);
}

// --- coins

REGISTER_COMPONENT(FlexibleCoinsCometOrigin, m_balanceText, m_cometOriginPoint)

void FlexibleCoinsCometOrigin::SetBalance(int64_t balance, bool showCoinSprite)
{
    m_balanceText->SetText(showCoinSprite ? wording::Coins(balance) : wording::ShortAmount(balance));
}

// --- stars

REGISTER_COMPONENT(GoldStarView, m_starImage, m_text, m_smallFontSize, m_goldStar, m_greyStar,
                   m_particleEffect)

namespace {
constexpr Colour lit{1, 1, 1, 1};
constexpr Colour dimmed{1, 1, 1, 0.3F};
constexpr double dimTime = 0.275;
}

bool GoldStarView::NeedsSmallFont(float multiplier)
{
    // The length of the written number decides, so 10 or 1.5 asks for the small font.
    return Format("{0}", multiplier).size() > 1;
}

void GoldStarView::Init(float starMultiplier, bool isGold, bool useSmallFont)
{
    // Without a grey sprite a star that is not gold keeps the image it has.
    if (isGold || m_greyStar)
        m_starImage->SetSprite(isGold ? m_goldStar : m_greyStar);
    if (useSmallFont)
        m_text->SetFontSize(m_smallFontSize);
    m_text->SetText(wording::Times(starMultiplier));
}

void GoldStarView::Init(float starMultiplier, float scale, bool isGold, bool useSmallFont, bool startDisabled)
{
    Init(starMultiplier, isGold, useSmallFont);
    Object()->SetLocalScale(scale);
    if (startDisabled) {
        m_starImage->SetColour(dimmed);
        m_text->SetColour(ui::Theme::GetColour("sand"));
    }
}

void GoldStarView::LightUp()
{
    m_starImage->SetColour(lit);
    m_text->SetColour(ui::Theme::GetColour("ink"));
    // The punch is relative to the star's own scale, so small and large stars bounce in the same
    // proportion; at 0.85 it is about 0.3.
    motion::PunchScale(Object(), Object()->LocalScale().x * 0.35F, 0.4, 2, 0.1F);
    Sparkle();
}

void GoldStarView::Sparkle()
{
    if (const auto shine = m_starImage->Get<ui::Shine>())
        shine->Play();
    if (m_particleEffect)
        m_particleEffect->SetActive(true);
}

// Ends in the same colours as a star that starts disabled, but gets there gradually.
void GoldStarView::DisableAnim()
{
    motion::Tint(m_starImage, dimmed, dimTime);
    motion::Tint(m_text, ui::Theme::GetColour("sand"), dimTime);
}

// --- tooltips

REGISTER_COMPONENT(TooltipToggle, Toggle)

void TooltipToggle::Toggle()
{
    // The state is read from the object itself, so the switch stays right even if other code has
    // hidden the tooltip.
    Object()->SetActive(!Object()->IsActive());
    motion::Scale(Object(), 1, "toast").From(0.9F);
}

// --- the panel of a variant

REGISTER_COMPONENT(PlayingVariantView)

}
