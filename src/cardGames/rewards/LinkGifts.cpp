#include "cardGames/rewards/LinkGifts.h"

#include "cardGames/models/ModelManager.h"
#include "cardGames/rewards/GeneralBonusPopup.h"
#include "common/comm/CommManager.h"
#include "common/startup/ExternalParamsManager.h"

namespace cardGames {

REGISTER_COMPONENT(LinkGifts)

void LinkGifts::OnCreated()
{
    ExternalParamsManager::LinkFollowed.Add(this, [this] {
        // During a login the server would refuse it, so the code waits for its end.
        if (CommManager::Instance()->GetRestClient().HasSession())
            ClaimFollowed();
    });
}

void LinkGifts::ClaimThoseOfLogin()
{
    for (const UnjudgedCode& each : std::exchange(m_unjudgedCodes, {}))
        if (each.signIn.IsOfPresentPlayer())
            ClaimCode(each.code, false);
        else
            m_unjudgedCodes.push_back(each);
    for (const auto& bonus : ModelManager::Instance()->bonuses) {
        const auto type = bonus->Type();
        if (bonus->isEntitled &&
            (type == Bonus::BonusTypes::GeneralBonus || type == Bonus::BonusTypes::FacebookConnect))
            Claim({.type = type, .token = std::dynamic_pointer_cast<GeneralBonus>(bonus)->token});
    }
}

void LinkGifts::ClaimFollowed()
{
    if (const auto code = ExternalParamsManager::Instance()->GetBonus())
        ClaimCode(*code);
}

void LinkGifts::ClaimCode(const std::string& code, bool mayRepeat)
{
    Claim({.type = Bonus::BonusTypes::GeneralBonus, .token = code, .isRedeem = true}, mayRepeat);
}

// Only a success is told. A failure is silent, because the player may look away while the game starts.
void LinkGifts::Claim(const BonusController::Claim& claim, bool mayRepeat)
{
    const auto answered = [=, this, signIn = foundation::SignIn()](const BonusOutcome& awarded) {
        if (!awarded && mayRepeat && !BonusController::IsCodeWorthless(awarded))
            m_unjudgedCodes.push_back({claim.token, signIn});
        if (!awarded)
            return;
        const auto popups = PopupManager::Instance();
        if (popups->PlaceOfPlayer() != PopupManager::lobby) // The popup waits for the end of the match.
            (*awarded)->credited.Release();
        popups->Show<GeneralBonusPopup>(
            PopupManager::AddMode::Prize, {},
            GeneralBonusPopup::Offer{.type = claim.type, .awarded = *awarded, .autoClose = claim.isRedeem});
    };
    BonusController::Instance()->ClaimQuietly(claim, {this, answered});
}

}
