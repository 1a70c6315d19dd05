/*
 * Fits the shared race controller to rummy: it decides whether the present match counts, supplies
 * the racers' avatars, credits prizes and shows failures in a popup. Whether a match counts
 * depends on the status of the race and on the table configs. A wish to join that is made during a
 * match is kept in a flag until the match has ended; then JoinAfterGame assigns the player and
 * clears it.
 */
#include "rummy/race/RummyRaceController.h"

#include "cardGames/avatars/MAvatarController.h"
#include "cardGames/avatars/MAvatarView.h"
#include "cardGames/comm/CommManagerJava.h"
#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/rewards/Balances.h"
#include "cardGames/rewards/GoodsReceivedPopup.h"
#include "cardGames/rewards/PrizeFlight.h"
#include "common/marketing/IMSController.h"
#include "common/services/LocalDataController.h"
#include "rummy/featureHost/FeatureTables.h"
#include "rummy/featureHost/GoodsConversion.h"
#include "rummy/featureHost/RummyAdapter.h"
#include "rummy/match/GameController.h"
#include "rummy/models/RummySitAndGoMatch.h"

namespace rummy {

using features::race::RaceCollectionModel;
using features::race::RaceStatus;

RummyRaceController::RummyRaceController()
    : TollgroveRaceEvolutionController(RummyAdapter::Instance()->All(),
                                       CommManagerJava::Instance()->GetRestClient().APIServerUrl())
{
    ClaimInstance();
    OnClosePrompt.Add(this, [] {
        if (const auto marketing = IMSController::Instance()) // the program may be ending
            marketing->TriggerWhenFree(IMSController::PickerClosed, false);
    });
}

const features::TableConfigData* RummyRaceController::IsGameActive(const RummySitAndGoMatch& match) const
{
    // Until there are table configs, no match counts as active.
    return TableConfigs() ? FindTableConfig(*TableConfigs(), match) : nullptr;
}

bool RummyRaceController::IsMatchIncluded() const
{
    const auto& active = ModelManager::Instance()->activeMatch;
    const auto* match = active ? dynamic_cast<const RummySitAndGoMatch*>(active->match.get()) : nullptr;
    return match && Status() == RaceStatus::InProgress && IsGameActive(*match);
}

bool RummyRaceController::IsMatchExcluded() const
{
    // This is also true during a race when there is no active match, or one of another type,
    // because IsMatchIncluded is false then.
    return Status() == RaceStatus::InProgress && !IsMatchIncluded();
}

void RummyRaceController::SetJoinAfterGame(bool joins)
{
    // Stores the new value and compares the old one, so a repeated call neither raises the event
    // nor starts a second join.
    if (std::exchange(*m_isJoinAfterGame, joins) == joins)
        return;
    OnJoinAfterGameSet.Raise();
    if (joins && GameController::Instance()->GameEnded()) // while the button was still moving
        JoinAfterGame();
}

// If it fails, the banner beside the results invites the player again.
Task<> RummyRaceController::JoinAfterGame()
{
    co_await AssignToRace();
    // Clearing the flag raises OnJoinAfterGameSet once more, but with false it can't start another
    // join.
    SetJoinAfterGame(false);
}

// The progress shows the player's place in the lobby and at the table.
void RummyRaceController::OnPlanUpdated()
{
    // RaceService::DressButton reads the same setting before it shows the place in a running race,
    // so the two must stay in step.
    if (IsAssignedToRace() &&
        LocalDataController::Instance()->GetSettingAsBool("RaceGetProgressOnGetActivePlan", false))
        GetPlanProgress(true);
}

void RummyRaceController::OnFirstPlace()
{
    RummyAdapter::Instance()->TriggerIMSEvent(IMSController::CollectFirstPrize, false);
}

// --- the racers

std::shared_ptr<MAvatarModel> RummyRaceController::AvatarOf(size_t index) const
{
    // The player's own avatar doesn't come from the race data. For the others it is parsed from
    // the JSON in avatarId, and an unknown racer gives null.
    if (index == 0)
        return MAvatarController::PlayerAvatar();
    const auto* racer = TryGetRacer(index);
    const Json avatar = racer ? Json::TryParse(racer->avatarId) : Json();
    return avatar ? MAvatarController::DeserializeAvatarData(avatar) : nullptr;
}

void RummyRaceController::TrySetAvatar(const Ref<SceneObject>& container, size_t index)
{
    container->GetBelow<MAvatarView>(true)->SetAvatarModel(AvatarOf(index));
}

size_t RummyRaceController::SkinOf(size_t index) const
{
    const auto avatar = AvatarOf(index);
    // Without an avatar the skin is 0.
    return avatar ? size_t(avatar->skinColor) : 0;
}

std::string RummyRaceController::GetUserName() const
{
    const auto player = SignedInPlayer();
    return player ? player->Nickname() : "";
}

// --- prizes and errors

Task<> RummyRaceController::DeliverPrize(Ref<SceneObject> container, RaceCollectionModel prize)
{
    const IMSGoodsList goods = GetImsGoodsFromTollgrove(prize.goods);
    // The prize is credited before the container is checked, so a player who has left still gets
    // it, and only the way of showing it differs.
    const BalanceHold credited = Balances::Credit(goods, {.coins = prize.coinBalance});
    if (!container) { // The player has left the screen.
        GoodsReceivedPopup::Tell(credited);
        co_return;
    }
    const Completion<> landed;
    PrizeFlight::standard.Fly(container, credited, {this, [landed] { landed.Set(); }});
    // Whoever awaits the delivery goes on only after the flight has reported its landing.
    co_await landed;
}

void RummyRaceController::ShowErrorMessage(const Failure& why)
{
    // A failure that carries nothing has no text to show, so the base class deals with it.
    if (why.HasNothing())
        TollgroveRaceEvolutionController::ShowErrorMessage(why);
    else
        CardGamesPopupManager::Instance()->ShowGenericPopup(PopupManager::AddMode::ShowAndKeepVisible,
                                                            "Something went wrong", why.Text(), {}, "", {},
                                                            "Close", {}, "", {});
}

}
