/*
 * Notices when the date changes while a player is signed in, and renews the marketing offers and
 * then the bonuses without a new login. Signing in notes the current day and starts a watch that
 * compares it with today's date. The noted day moves on only when the bonus request is answered,
 * so an unanswered one is repeated.
 */
#include "rummy/startup/NewDay.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/lobby/LobbyLife.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/rewards/CardGamesBonusModelParser.h"
#include "cardGames/rewards/DailyBonusPopup.h"
#include "cardGames/store/PurchaseController.h"
#include "common/comm/CommManager.h"
#include "common/comm/MainCommands.h"
#include "common/marketing/MarketingCommands.h"
#include "common/popups/PopupManager.h"
#include "foundation/Addition.h"
#include "foundation/GrowingPause.h"
#include "foundation/OwnTurn.h"
#include "rummy/startup/LobbyViews.h"
#include "rummy/startup/StartupChain.h"

namespace rummy {

REGISTER_COMPONENT(NewDay)

namespace {

using Bonuses = std::vector<std::shared_ptr<Bonus>>;

const Addition
    newDay("newDay", {"getBonuses", "uOt"},
           "The bonuses of the new day (`bDa`, as in a login), for a player who is in the lobby at "
           "midnight. The login tells the seconds between UTC and the player's time.");

constexpr double afterMidnight = 2; // The server's clock may be a little behind.

DateTime Today()
{
    // At 00:00:01 this still gives yesterday, and from 00:00:02 the new day.
    return (DateTime::LocalNow() - TimeSpan::FromSeconds(afterMidnight)).Date();
}

struct BonusCommands : MainCommands {
    static Query<Bonuses> GetBonuses()
    {
        return {Plain("getBonuses").ThatFailsQuietly(),
                [](const Json& reply) { return CardGamesBonusModelParser::ParseBonuses(reply["bDa"]); }};
    }
};

}

void NewDay::OnCreated()
{
    // The day is noted before the watch starts, or its first look could take the day of the login
    // for a new one.
    LobbyLife::SignedIn.Add(this, [this] {
        m_day = Today();
        m_watch = Watch();
    });
}

Routine NewDay::Watch()
{
    // Looks about once a second. During a game or under the welcome overlay the renewal just waits
    // for a later look.
    for (GrowingPause pause(60, 600);; co_await RealSeconds(1)) {
        if (m_day == Today())
            pause.Reset();
        else if (!IsGameSceneActive() && !StartupChain::Instance()->IsWelcomeOverlayShown()) {
            co_await OwnTurn();
            RenewOffers();
            co_await RealSeconds(pause.Next());
        }
    }
}

// The offers come first, because some bonuses are shown only where marketing has a place for them.
void NewDay::RenewOffers()
{
    // The outcome is ignored, so missing offers don't hold back the bonuses.
    const auto answered = [this](const std::optional<Json>&) {
        PurchaseController::Instance()->UpdatePurchaser();
        RenewBonuses();
    };
    CommManager::Instance()->SendRequest(
        MarketingCommands::IMSPullRequest(int(marketing::Event::Login), {}).Then(this, answered));
}

void NewDay::RenewBonuses()
{
    const auto answered = [this](const Outcome<Bonuses>& bonuses) {
        if (bonuses.IsUnanswered())
            return;
        // A refusal counts as an answer too: it ends the attempts for this day and leaves the old
        // bonuses in place.
        m_day = Today();
        if (!bonuses)
            return;
        ModelManager::Instance()->bonuses = *bonuses;
        LobbyViews::ShowBonuses();
        if (const auto open = PopupManager::Instance()->GetOpenPopup().As<DailyBonusPopup>())
            open->BeginNewDay();
    };
    CommManager::Instance()->SendRequest(BonusCommands::GetBonuses().Then(this, answered));
}

}
