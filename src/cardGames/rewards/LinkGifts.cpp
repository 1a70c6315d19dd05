#include "cardGames/rewards/LinkGifts.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/lobby/LobbyLife.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/rewards/GeneralBonusPopup.h"
#include "common/services/StateController.h"
#include "common/startup/ExternalParamsManager.h"
#include "engine/data/Collections.h"
#include "engine/data/Preferences.h"
#include "engine/data/Text.h"

#include <algorithm>

namespace cardGames {

REGISTER_COMPONENT(LinkGifts)

namespace {

using Codes = std::vector<std::string>;
using engine::data::Preferences;

// The preference key of codes that are nobody's yet. Those of a player have the key OfPlayer(linkCodes).
constexpr const char* linkCodes = "LinkCodes";

Codes Stored(const std::string& key)
{
    return engine::data::SplitList(Preferences::Instance().Text(key), '\n');
}

void Store(const std::string& key, const Codes& codes)
{
    Preferences::Instance().Set(key, codes.empty() ? std::nullopt
                                                   : std::optional(engine::data::Join(codes, "\n")));
}

void Keep(const std::string& code)
{
    const std::string key = StateController::Instance()->OfPlayer(linkCodes);
    Codes codes = Stored(key);
    if (std::ranges::count(codes, code) == 0)
        codes.push_back(code);
    Store(key, codes);
}

std::vector<std::shared_ptr<GeneralBonus>> OfferedGifts()
{
    std::vector<std::shared_ptr<GeneralBonus>> gifts;
    for (const auto& bonus : ModelManager::Instance()->bonuses)
        if (bonus->Type() == Bonus::BonusTypes::GeneralBonus && bonus->isEntitled)
            gifts.push_back(std::dynamic_pointer_cast<GeneralBonus>(bonus));
    return gifts;
}

void Forget(const std::string& code)
{
    const std::string key = StateController::Instance()->OfPlayer(linkCodes);
    Codes codes = Stored(key);
    std::erase(codes, code);
    Store(key, codes);
    for (const auto& gift : OfferedGifts())
        if (gift->token == code)
            gift->isEntitled = false;
}

}

void LinkGifts::OnCreated()
{
    ExternalParamsManager::LinkFollowed.Add(this, [this] {
        if (const auto code = ExternalParamsManager::Instance()->GetBonus())
            Add(*code);
    });
    LobbyLife::SignedIn.Add(this, &LinkGifts::ClaimAll);
    LobbyLife::BackFromMatch.Add(this, &LinkGifts::ClaimAll);
}

void LinkGifts::Add(const std::string& code)
{
    Keep(code);
    if (SignedInPlayer())
        ClaimAll();
}

std::string LinkGifts::CodeForLogin()
{
    const Codes codes = Stored(linkCodes);
    return codes.empty() ? "" : codes.front();
}

void LinkGifts::OnLogin(const std::string& code)
{
    Codes codes = Stored(linkCodes);
    Store(linkCodes, {});
    std::erase(codes, code);
    for (const auto& gift : OfferedGifts())
        codes.push_back(gift->token);
    std::ranges::for_each(codes, Keep);
}

void LinkGifts::ClaimAll()
{
    Codes codes = Stored(StateController::Instance()->OfPlayer(linkCodes));
    for (const auto& gift : OfferedGifts()) {
        std::erase(codes, gift->token);
        Claim({.type = gift->Type(), .token = gift->token});
    }
    for (const std::string& code : codes)
        Claim({.type = Bonus::BonusTypes::GeneralBonus, .token = code, .isRedeem = true});
}

// A failure is silent. What a login offers waits for the player, who may look away while the game starts.
void LinkGifts::Claim(const BonusController::Claim& claim)
{
    const auto answered = [code = claim.token, isRedeem = claim.isRedeem](const BonusOutcome& awarded) {
        if (awarded || BonusController::IsCodeWorthless(awarded))
            Forget(code);
        if (!awarded)
            return;
        if (IsGameSceneActive()) // The popup waits for the end of the match.
            (*awarded)->credited.Release();
        PopupManager::Instance()->Show<GeneralBonusPopup>(
            PopupManager::AddMode::Prize, {},
            GeneralBonusPopup::Offer{.awarded = *awarded, .autoClose = isRedeem});
    };
    BonusController::Instance()->ClaimQuietly(claim, {this, answered});
}

}
