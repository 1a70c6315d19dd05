/*
 * Shows how far the player has come towards the grand prize: a field of steps, the prize on the
 * board, the panel that pays it out and a curtain. OnPlanChanged brings the first three in line
 * with the progress in m_bingo, while Progress, CollectionRoutine and the fades play a single
 * change and return a task to wait for. The steps remember in m_lastCurrent how many are lit, so
 * that Progress knows which comes next.
 */
#include "features/bingo/views/BingoPrizeViews.h"

namespace features::bingo {

REGISTER_COMPONENT(BingoRequiredTiersView, m_stepTemplate, m_flyingStarTemplate, m_container)
REGISTER_COMPONENT(BingoPlanPrizeView, m_goodsContainer, m_prizeWonContainer)
REGISTER_COMPONENT(BingoPlanCollectionView, m_container, m_goodsContainer, m_anim)
REGISTER_COMPONENT(BingoNavigationOverlay, m_anim)

namespace {

constexpr double moveDuration = 0.8; // seconds, of a star

}

// --- the stars

void BingoRequiredTiersView::OnPlanChanged()
{
    const int threshold = m_bingo->ActivePlan().totalTiersRequired;
    // Steps are kept from plan to plan, and only the difference is made or destroyed.
    while (int(m_steps.size()) < threshold)
        m_steps.push_back(m_stepTemplate->Make(m_container)->Need<motion::Animator>(""));
    for (; int(m_steps.size()) > threshold; m_steps.pop_back())
        m_steps.back()->Object()->Destroy();
    ArrangeSteps();
    // The limit keeps m_lastCurrent within the steps even if the progress counts more tiers than
    // the plan requires.
    m_lastCurrent = std::min(m_bingo->Progress().currentNumberOfTiers, threshold);
    for (int i = 0; i < threshold; ++i)
        m_steps[size_t(i)]->Play(i < m_lastCurrent ? "on" : "off", 0);
}

// Many steps are smaller, and stand in as many lines as let them be largest.
void BingoRequiredTiersView::ArrangeSteps()
{
    constexpr float largestCell = 62;
    const int count = int(m_steps.size());
    float cell = 0;
    int columns = 1;
    // Ten steps in a container of 300 by 100 get cells of 30 in one line, 50 in two lines of five
    // and 33 in three lines, so two lines win.
    for (int lines = 1; lines <= count; ++lines) {
        const int inLine = (count + lines - 1) / lines;
        const float fitting = std::min(
            {largestCell, m_container->Width() / float(inLine), m_container->Height() / float(lines)});
        // On a tie the fewer lines stay. If no cell fits, columns is still 1, and the division
        // below holds.
        if (fitting > cell) {
            cell = fitting;
            columns = inLine;
        }
    }
    const int lines = (count + columns - 1) / columns;
    for (int i = 0; i < count; ++i) {
        const int line = i / columns;
        // A shorter last line is centred: of seven steps in four columns, the last three stand at
        // -1, 0 and 1 cells.
        const int inLine = std::min(columns, count - line * columns);
        const auto& step = m_steps[size_t(i)]->Object();
        step->SetLocalScale(cell / largestCell);
        step->SetAnchoredPosition({(float(i % columns) - float(inLine - 1) / 2) * cell,
                                   (float(lines - 1) / 2 - float(line)) * cell});
    }
}

Task<> BingoRequiredTiersView::Progress(Vector3 origin)
{
    if (m_lastCurrent >= int(m_steps.size()))
        co_return;
    // The index moves on before the first wait, so a call made while a star is still flying takes
    // the next step. The copied Ref doesn't depend on m_steps, which OnPlanChanged may resize
    // meanwhile.
    const auto step = m_steps[size_t(m_lastCurrent++)];
    const auto star = m_flyingStarTemplate->Make(step->Object());
    star->SetPosition(origin);
    co_await motion::Move(star, {}, moveDuration).Ease(motion::Ease::InOutSine);
    star->Destroy();
    m_bingo->BaseFeature()->PlaySound("bingo_minitier_complete");
    co_await PlayState(step, "turn_on");
}

// --- the grand prize

void BingoPlanPrizeView::OnPlanChanged()
{
    // Any state other than inPlay counts as won, so exactly one of the two containers is shown.
    const bool isInPlay = m_bingo->Progress().planState == inPlay;
    m_goodsContainer->SetActive(isInPlay);
    m_prizeWonContainer->SetActive(!isInPlay);
    if (isInPlay)
        m_bingo->BaseFeature()->PopulateGoods(m_goodsContainer, m_bingo->ActivePlan().planJackpot,
                                              GoodsPrize::Plan);
}

void BingoPlanCollectionView::OnSetModel()
{
    // Subscribing covers a plan that is completed later; the direct call covers one that is
    // completed already.
    m_bingo->OnPlanCompleted.Add(this, &BingoPlanCollectionView::Show);
    OnPlanChanged();
}

// The answer to the last required card may have been lost. The renewed progress then brings the prize.
void BingoPlanCollectionView::OnPlanChanged()
{
    // An open panel is left alone, as another Show would restart its sound and its opening.
    if (m_bingo->Progress().planState != completed)
        m_container->SetActive(false);
    else if (!m_container->IsActive())
        Show();
}

void BingoPlanCollectionView::Show()
{
    m_bingo->BaseFeature()->PlaySound("bingo_complete_firework");
    m_container->SetActive(true);
    m_anim->Play("open", 0);
    m_bingo->BaseFeature()->PopulateGoods(m_goodsContainer, m_bingo->ActivePlan().planJackpot,
                                          GoodsPrize::PlanCollection);
}

Task<> BingoPlanCollectionView::CollectionRoutine(TollgroveGoodsList goods)
{
    co_await m_bingo->BaseFeature()->DeliverGoods(m_goodsContainer, goods);
    // The container goes off only after this pass, which would otherwise be cut short.
    co_await PlayState(m_anim, "close");
    m_container->SetActive(false);
}

// --- the curtain

Task<> BingoNavigationOverlay::FadeIn()
{
    // This is no coroutine, so the sound starts with the call, even before the task is awaited.
    m_bingo->BaseFeature()->PlaySound("bingo_intermission");
    return PlayState(m_anim, "fade_in");
}

Task<> BingoNavigationOverlay::FadeOut()
{
    return PlayState(m_anim, "fade_out");
}

}
