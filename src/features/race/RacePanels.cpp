/*
 * Implements the panels that lie over the race screen: joining, the search for opponents, the two
 * kinds of result and a single introduction. RacePanel::SetModel stores the controller and hides
 * the panel, so the derived versions call it before they do anything else. The join panel follows
 * the controller's events and decides for itself when it is visible. The search and result panels
 * wait for a call of Show, and the results hide again when the plan changes and the race is no
 * longer completed.
 */
#include "features/race/RacePanels.h"

#include "engine/data/Random.h"
#include "engine/scene/Members.h"
#include "engine/scene/NextFullSecond.h"
#include "engine/ui/Emitter.h"
#include "foundation/Wording.h"

namespace features::race {

REGISTER_COMPONENT(RacePanel)
REGISTER_COMPONENT(RaceEvolutionJoinView)
REGISTER_COMPONENT(RaceEvolutionSearchingForOpponentsView, m_minWaitTime, m_maxWaitTime)
REGISTER_COMPONENT(RaceEvolutionCollectionView, m_medals, m_titles)
REGISTER_COMPONENT(RaceEvolutionLosingScreenView, m_nextRace)
REGISTER_COMPONENT(RaceFTUEManager, CloseFTUEWindow, ActivateParticlesFTUE)

namespace {

constexpr const char* raceFtueKey = "race_popup_ftue_shown";

}

void RacePanel::SetModel(const Ref<TollgroveRaceEvolutionController>& controller)
{
    m_controller = controller;
    Object()->SetActive(false);
}

void RacePanel::Press(const char* button, std::function<void()> action)
{
    // The sound comes first, because the action may leave the screen.
    Need<ui::Button>(button)->OnClick.Add(this, [this, action = std::move(action)] {
        PlaySound("race_button");
        action();
    });
}

// --- joining

void RaceEvolutionJoinView::SetModel(const Ref<TollgroveRaceEvolutionController>& controller)
{
    RacePanel::SetModel(controller);
    Press("Join", [controller] { controller->AssignToRace(); });
    controller->OnPlanChanged.Add(this, &RaceEvolutionJoinView::UpdateView);
    controller->OnAssignedToRace.Add(this, &RaceEvolutionJoinView::UpdateView);
    controller->OnInteractableChanged.Add(this, &RaceEvolutionJoinView::UpdateView);
    controller->TrySetAvatar(Need("Avatar"), 0);
    Need<ui::LabelBase>("Name")->SetText(controller->GetUserName());
    UpdateView();
}

void RaceEvolutionJoinView::UpdateView()
{
    // Read before the panel is switched, so the winners' sound plays when the panel appears and
    // not again at later events while it is open.
    const bool wasShown = Object()->IsActive();
    const bool isShown = m_controller->Status() == RaceStatus::Pending && m_controller->IsInteractable();
    Object()->SetActive(isShown);
    if (!isShown)
        return;
    const bool isForWinners = m_controller->ActivePlan()->isWinnersRace;
    Need("Text")->SetActive(!isForWinners);
    Need("Winners")->SetActive(isForWinners);
    if (isForWinners && !wasShown)
        PlaySound("race_winner_join");
}

// Does not hide itself when the time is over: the caller waits for the returned seconds and then
// calls Hide.
double RaceEvolutionSearchingForOpponentsView::Show()
{
    Object()->SetActive(true);
    return engine::data::Random::Shared().Between(m_minWaitTime, m_maxWaitTime);
}

void RaceEvolutionSearchingForOpponentsView::Hide()
{
    Object()->SetActive(false);
}

// --- the results

void RaceEvolutionCollectionView::SetModel(const Ref<TollgroveRaceEvolutionController>& controller)
{
    RacePanel::SetModel(controller);
    Press("Collect", [controller] { controller->CollectRaceReward(); });
    controller->OnInteractableChanged.Add(this, [this, controller] {
        Need<ui::Button>("Collect")->SetInteractable(controller->IsInteractable());
    });
    controller->OnPlanChanged.Add(this, [this, controller] {
        if (controller->Status() != RaceStatus::Completed)
            Object()->SetActive(false);
    });
}

void RaceEvolutionCollectionView::Show()
{
    const RacerData& player = *m_controller->TryGetRacer(0);
    // With four medals, position 7 uses index 3, the last one. There must be at least one medal,
    // or the range from 1 would be empty.
    const size_t index = size_t(std::clamp(player.position, 1, int(m_medals.size()))) - 1;
    // The name carries the real position, so position 7 asks for medal_7 together with the last
    // sprite of the list.
    Need<ui::Image>("Medal")->SetSprite(
        m_controller->GetSprite(Format("medal_{0}", player.position), m_medals[index]));
    // The index comes from the medals, so there must be at least as many titles.
    for (size_t i = 0; i < m_titles.size(); ++i)
        m_titles[i]->Object()->SetActive(i == index);
    TollgroveBaseFeature::LocaliseText(m_titles[index], {wording::Place(player.position)});
    m_controller->BaseFeature()->PopulateGoods(GoodsContainer(), player.goods, GoodsPrize::TierCollection);
    Object()->SetActive(true);
    PlaySound("race_confetti");
}

Ref<SceneObject> RaceEvolutionCollectionView::GoodsContainer() const
{
    return Need("Goods");
}

void RaceEvolutionLosingScreenView::SetModel(const Ref<TollgroveRaceEvolutionController>& controller)
{
    RacePanel::SetModel(controller);
    Press("Close", [controller] { controller->ExitFeature(); });
    Press("NewRace", [controller] { controller->StartNextRace(false); });
    controller->OnPlanChanged.Add(this, [this, controller] {
        if (controller->Status() != RaceStatus::Completed)
            Object()->SetActive(false);
    });
}

void RaceEvolutionLosingScreenView::Show()
{
    OfferNextRace();
    TollgroveBaseFeature::LocaliseText(Need<ui::LabelBase>("Position"),
                                       {wording::Place(m_controller->TryGetRacer(0)->position)});
    Object()->SetActive(true);
    PlaySound("race_lose");
    // The date is passed by value, as the plan may be gone while the routine waits.
    m_countdown = CountDown(m_controller->ActivePlan()->nextRaceStartDate);
}

Routine RaceEvolutionLosingScreenView::CountDown(int64_t nextRace)
{
    // If the date has already passed, nothing is counted and the buttons are updated at once.
    while (nextRace > Clock::UnixSeconds()) {
        TollgroveBaseFeature::LocaliseText(m_nextRace, {wording::TimeLeft(nextRace - Clock::UnixSeconds())});
        co_await engine::NextFullSecond();
    }
    if (m_controller->ActivePlan()) // It is gone when the player has just left.
        OfferNextRace();
}

void RaceEvolutionLosingScreenView::OfferNextRace()
{
    const bool canStartAnew = m_controller->CanStartAnew();
    Need("NewRace")->SetActive(canStartAnew);
    // If the player cannot start anew although the date has passed, neither this nor NewRace is
    // shown, and Close is left.
    Need("Ended")->SetActive(!canStartAnew &&
                             m_controller->ActivePlan()->nextRaceStartDate > Clock::UnixSeconds());
    Need("Close")->SetActive(!canStartAnew);
}

// --- the introduction

void RaceFTUEManager::SetModel(const Ref<TollgroveRaceEvolutionController>& controller)
{
    RacePanel::SetModel(controller);
    controller->OnAssignedToRace.Add(this, &RaceFTUEManager::ShowOnce);
    // Must follow the base call, which would hide the window again. The event covers players who
    // join later.
    ShowOnce();
}

void RaceFTUEManager::ShowOnce()
{
    const auto feature = m_controller->BaseFeature();
    if (!m_controller->IsRaceActive() || feature->LoadKeyValue(raceFtueKey))
        return;
    // Saved on showing and not on closing, so the window does not return if the player leaves
    // while it is open.
    feature->SaveKeyValue(raceFtueKey, true);
    Object()->SetActive(true);
}

// Registered by name at the top, like ActivateParticlesFTUE, so a new name has to be entered there
// too.
void RaceFTUEManager::CloseFTUEWindow()
{
    Object()->SetActive(false);
}

void RaceFTUEManager::ActivateParticlesFTUE()
{
    for (const auto& confetti : Object()->GetAllBelow<ui::Emitter>(true))
        confetti->Play();
}

}
