/*
 * Keeps a list on disk of prizes that were credited but not yet shown, and tells of the leftovers
 * in the lobby of a later run. Note ties an entry to the lifetime of the goods inside the hold:
 * when the last pointer to them goes, the entry is dropped. Save writes old and new entries into
 * one file, and the next start reads all of them as earlier ones. Entries carry the player's id,
 * so that players who share a device are told only of their own.
 */
#include "cardGames/rewards/UntoldPrizes.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/lobby/LobbyLife.h"
#include "cardGames/models/User.h"
#include "common/goods/GoodsText.h"
#include "common/popups/PopupManager.h"
#include "engine/core/Jobs.h"
#include "engine/data/Collections.h"
#include "engine/data/Files.h"
#include "engine/data/LateWrites.h"
#include "engine/scene/World.h"
#include "foundation/Wording.h"

#include <ranges>

namespace cardGames {

REGISTER_COMPONENT(UntoldPrizes)

namespace {

constexpr const char* file = "untold-prizes.json";

// Coins come first, then gems, then icons for the rest, joined by " and ". The result is empty if
// there is nothing to name, and Note then records nothing.
std::string Describe(const IMSGoodsList& goods)
{
    std::vector<std::string> parts;
    if (const int64_t coins = goods.AllCoins(); coins > 0)
        parts.push_back(wording::Coins(coins));
    if (const int64_t gems = goods.AllGems(); gems > 0)
        parts.push_back(wording::Count(gems, "gem"));
    // Gems and additional coins are cleared in a copy, so that the icons don't repeat them and the
    // caller's list stays as it is.
    IMSGoodsList others(goods);
    others.gems.clear();
    others.additionalCoins.clear();
    if (others.CountOfGoods() > 0)
        parts.push_back(common::GoodsText::Icons(others));
    return engine::data::Join(parts, " and ");
}

}

void UntoldPrizes::OnCreated()
{
    m_saved = engine::data::ReadFile(file).value_or("");
    for (const Json& prize : Json::TryParse(m_saved))
        m_earlier.push_back({prize["player"].Int(), prize["origin"].Text(), prize["text"].Text()});
    LobbyLife::LobbyEntered.Add(this, [this] {
        PopupManager::Instance()->Tell(PopupManager::AddMode::Prize, {this, &UntoldPrizes::TellOfEarlier});
    });
    engine::World::Current().OnQuit.Add(this, &UntoldPrizes::Save);
}

// The note ends with the other goods of the hold, which a flight takes.
void UntoldPrizes::Note(BalanceHold credited, const IMSGoodsList& prize, const std::string& origin)
{
    const auto prizes = Instance();
    const auto player = SignedInPlayer();
    const std::string text = Describe(prize);
    // This copy must outlive the pointer into it, which is read until the end of the method.
    const std::any held = credited.OtherGoods();
    const auto* goods = std::any_cast<GoodsPointer>(&held);
    if (!prizes || !player || text.empty() || !goods)
        return;
    // Numbers only rise within a run, so a late drop can't hit the entry of another prize.
    const int number = ++prizes->m_lastNumber;
    prizes->m_untold[number] = {player->userId, origin, text};
    engine::Post(engine::WhileAlive(prizes.Get(), [prizes] { prizes->Save(); }));
    const auto drop = engine::WhileAlive(prizes.Get(), [prizes, number] { prizes->Drop(number); });
    // The deleter is the signal. The hold gets a copy of its goods whose deletion, after the last
    // shared pointer is gone, also drops the entry. Code that copies the list instead of the
    // pointer doesn't prolong the entry.
    credited.SetOtherGoods(GoodsPointer(new IMSGoodsList(**goods), [drop](const IMSGoodsList* told) {
        delete told;
        drop();
    }));
}

void UntoldPrizes::SetTold(BalanceHold credited)
{
    const std::any held = credited.OtherGoods();
    // A plain copy without the special deleter replaces the tracked goods. The tracked ones go
    // when the local copy of the pointer ends with this method, unless someone else still shares
    // them.
    if (const auto* goods = std::any_cast<GoodsPointer>(&held))
        credited.SetOtherGoods(GoodsPointer(std::make_shared<IMSGoodsList>(**goods)));
}

void UntoldPrizes::Drop(int number)
{
    m_untold.erase(number);
    // Saving is posted rather than done here, because this runs inside the deleter of the goods.
    engine::Post(engine::WhileAlive(this, [this] { Save(); }));
}

void UntoldPrizes::Save()
{
    Json prizes = Json::Array();
    const auto add = [&](const Prize& prize) {
        prizes.Add(Json::Object({{"player", prize.player}, {"origin", prize.origin}, {"text", prize.text}}));
    };
    std::ranges::for_each(m_earlier, add);
    std::ranges::for_each(m_untold | std::views::values, add);
    // Only a changed text is written. If a prize is noted and dropped before the posted save runs,
    // the text is the same as before and the disk isn't touched. The lambda holds its own copy of
    // the text, since it runs later.
    if (const std::string text = prizes.Write(); std::exchange(m_saved, text) != text)
        engine::data::WriteLater([text] { engine::data::WriteFile(file, text); });
}

void UntoldPrizes::TakeOver(const std::string& origin)
{
    const auto prizes = Instance();
    std::erase_if(prizes->m_earlier, [&, player = SignedInPlayer()->userId](const Prize& prize) {
        return prize.player == player && prize.origin == origin;
    });
    prizes->Save();
}

void UntoldPrizes::TellOfEarlier()
{
    // The id is captured once, so closing the popup removes the entries of the player who was
    // told, even if another has signed in meanwhile.
    const auto isOwn = [player = SignedInPlayer()->userId](const Prize& prize) {
        return prize.player == player;
    };
    std::string texts;
    for (const Prize& prize : m_earlier | std::views::filter(isOwn))
        texts += "\n" + (prize.origin.empty() ? "" : prize.origin + ": ") + prize.text;
    // The entries go only when the popup closes. If the program ends while it is open, the next
    // run tells of them again.
    const auto closed = [this, isOwn] {
        std::erase_if(m_earlier, isOwn);
        Save();
    };
    if (!texts.empty())
        PopupManager::Instance()->ShowMessagePopup("The game ended before you could see what you received:" +
                                                       texts,
                                                   PopupManager::AddMode::Prize, true, {this, closed});
}

}
