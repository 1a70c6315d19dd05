/*
 * Finds the art for a table: a cloth for the match and images for its cards. A match is turned
 * into a key, the key and its version setting into a name, and the name into a built-in sprite or
 * a download with a time limit. The first answer goes through one closing function that stores the
 * cloth and raises the event. Card faces are fetched by position, so the code that builds the list
 * and the code that computes an index must share one suit order. Card art is looked up on demand
 * and kept in members that the setters can replace.
 */
#include "rummy/table/TableGraphicsLoader.h"

#include "common/base/Log.h"
#include "common/content/RemoteAssetManager.h"
#include "common/services/LocalDataController.h"
#include "common/startup/BaseAsyncSceneLoader.h"
#include "engine/ui/Theme.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/rules/GinVariant.h"
#include "rummy/services/RummyStateController.h"

namespace rummy {

namespace {

constexpr std::array suitOrder{Card::Diamonds, Card::Clubs, Card::Hearts, Card::Spades};
constexpr int ranksInSuit = 13;
constexpr double longestWaitForCloth = 5; // without the time in the background

SpritePointer BuiltIn(const std::string& name)
{
    return ui::Theme::Sprites().Find(name);
}

std::string RegularKey(const RummySitAndGoMatch& match)
{
    switch (match.subVariant) {
    case SubVariant::Regular:
    case SubVariant::C4P:
    case SubVariant::C4PQ:
        return "room" + match.worldId;
    case SubVariant::C4P2:
        return "goWilder";
    case SubVariant::C4P3:
        return "goWildest";
    case SubVariant::GinOnly:
        return "ginOnly";
    case SubVariant::Turbo:
        return "turbo";
    }
    throw Error(Format("unimplemented/unhandled sub variant {0} passed", int(match.subVariant)));
}

std::string JokersKey(SubVariant subVariant)
{
    switch (subVariant) {
    case SubVariant::C4P:
    case SubVariant::C4PQ:
        return "jokersWild";
    case SubVariant::C4P2:
        return "jokersWilder";
    case SubVariant::C4P3:
        return "jokersWildest";
    case SubVariant::GinOnly:
        return "jokers_ginOnly";
    case SubVariant::Turbo:
        return "jokers_turbo";
    default:
        return "jokers";
    }
}

}

REGISTER_COMPONENT(TableGraphicsLoader, m_builtInCloths, m_defaultCards, m_altCardsPath)

REGISTER_RECORD(TableGraphicsLoader::Cloth, sprite, keys)

void TableGraphicsLoader::OnFirstFrame()
{
    // The override is dropped when the table is left. Clearing the path is enough, whatever
    // overrideTableId still holds, because an empty path counts as no override.
    if (const auto scenes = BaseAsyncSceneLoader::Instance())
        scenes->OnTableLeft.Add(this, &TableGraphicsLoader::ForgetOverride);
}

// --- the cloth

std::string TableGraphicsLoader::GetTableSpriteKey(const RummySitAndGoMatch& match)
{
    // A path set on the match wins over its variant, so a variant that would throw below does not
    // when the path is given.
    if (!match.graphicsPath.empty())
        return match.graphicsPath;
    if (match.variant == Variant::Regular || match.variant == Variant::Kalooki51)
        return RegularKey(match);
    if (match.variant == Variant::Jokers)
        return JokersKey(match.subVariant);
    if (const GinVariant* variant = GinVariant::Find(match.variant))
        return std::string(variant->cloth);
    throw Error("wrong/unimplemented variant passed");
}

void TableGraphicsLoader::LoadTableSprites(const MatchPointer& match)
{
    // This can throw, so it runs before m_request changes: after a throw, an earlier request is
    // still the current one.
    const std::string key = GetTableSpriteKey(*match);
    // With the key "turbo" and a version setting of "_2" the name is "turbo_2" and the download
    // path "tableGraphics/Dynamic/turbo_2.jpg". Built-in cloths are compared with the full name,
    // so a new version is downloaded unless a cloth lists that name too.
    const std::string name = key + LocalDataController::Instance()->GetSetting("TableVersion_" + key, "");

    const int request = ++m_request;
    const auto finish = [this, request, match](const SpritePointer& cloth) {
        // Both the download and the time limit end here, and the first one wins. Request 1 finds
        // m_request at 1 and moves it to 2, so its second answer sees 1 against 2 and is dropped.
        // A newer call to LoadTableSprites makes older answers stale in the same way.
        if (request != m_request)
            return;
        ++m_request;
        loadedTable = cloth;
        OnGraphicsLoaded.Raise(cloth != nullptr, match);
    };
    const bool isOverridden =
        !overrideTableGraphic.empty() && (overrideTableId.empty() || overrideTableId == match->id);
    for (const Cloth& cloth : m_builtInCloths)
        if (!isOverridden && std::ranges::find(cloth.keys, name) != cloth.keys.end())
            return finish(BuiltIn(cloth.sprite));

    const std::string path = isOverridden ? overrideTableGraphic : std::string(tablePath) + name + ".jpg";
    const auto assets = RemoteAssetManager::Instance();
    const auto arrived = [finish](const SpritePointer& cloth, bool) { finish(cloth); };
    // Success is judged by the sprite alone; the flag that comes with it is ignored. The limit
    // below starts even if the image arrives during this call, and its finish is then dropped as
    // stale.
    assets->GetImage(assets->CdnBase(), path, this, arrived, {}, RemoteAssetManager::Kind::File);
    m_clothLimit = GoOnWithoutCloth(finish);
}

// The callback is taken by value because the coroutine goes on after LoadTableSprites has returned
// and its locals are gone.
Routine TableGraphicsLoader::GoOnWithoutCloth(std::function<void(const SpritePointer& cloth)> finish)
{
    co_await Seconds(longestWaitForCloth);
    finish(nullptr);
}

bool TableGraphicsLoader::GetTableHasSign(SubVariant subVariant, Variant variant, bool starsMatch)
{
    switch (subVariant) {
    case SubVariant::Regular:
        if (!IsPlayable(variant))
            throw Error("unimplemented variant tries to query if it has panel on its table");
        return variant != Variant::Regular;
    case SubVariant::GinOnly:
        return true;
    case SubVariant::Turbo:
        return false;
    default:
        // The remaining sub variants go without a sign in one case only: the regular variant in a
        // stars match.
        return variant != Variant::Regular || !starsMatch;
    }
}

// --- the cards

void TableGraphicsLoader::LoadCardsGraphics()
{
    if (!cardsLoaded || RummyStateController::Instance()->GetUseAlternativeCardFaces() != useAltCards)
        LoadCardsGraphicsToMemory();
    cardsLoaded = true;
}

// The deck controller installs the faces of a downloaded deck itself.
void TableGraphicsLoader::LoadCardsGraphicsToMemory()
{
    const auto& deck = RummyModelManager::Instance()->activeDeck;
    if (!deck || deck->id == "0")
        m_deckImages = ChosenBuiltInFaces();
}

std::vector<SpritePointer> TableGraphicsLoader::ChosenBuiltInFaces() const
{
    return BuiltInFaces(useAltCards ? m_altCardsPath : m_defaultCards);
}

// The suit is the outer loop and the rank the inner one. CardModelToImageIndex relies on this
// nesting, so the two must change together.
std::vector<SpritePointer> TableGraphicsLoader::BuiltInFaces(const std::string& folder)
{
    std::vector<SpritePointer> faces;
    for (const Card::SuitType suit : suitOrder)
        for (int rank = Card::Two; rank <= Card::Ace; ++rank)
            faces.push_back(BuiltIn(folder + "/" + Card(suit, Card::RankType(rank)).ToString()));
    return faces;
}

// The Two of hearts gives 2 * 13 + 0 = 26 and the Three of hearts 27. A joker's index counts
// within the separate joker list.
int TableGraphicsLoader::CardModelToImageIndex(Card card)
{
    if (card.IsJoker())
        return card.rank == Card::JokerBig ? 1 : 0;
    const auto suit = std::ranges::find(suitOrder, card.suit);
    if (suit == suitOrder.end() || card.rank < Card::Two || card.rank > Card::Ace) {
        // An invalid card is logged and shown as the first face, the Two of diamonds, so the
        // caller still gets a usable index.
        LogError("There is no image for the card " + card.ToString());
        return 0;
    }
    return int(suit - suitOrder.begin()) * ranksInSuit + card.rank - Card::Two;
}

// Empty lists are filled here, so this works before LoadCardsGraphics has run. A list from a
// setter must cover the whole index range, or at() throws.
SpritePointer TableGraphicsLoader::CardModelToSprite(Card card)
{
    if (m_deckImages.empty())
        m_deckImages = ChosenBuiltInFaces();
    if (m_jokers.empty())
        m_jokers = {BuiltIn("card/*J"), BuiltIn("card/$J")};
    return (card.IsJoker() ? m_jokers : m_deckImages).at(size_t(CardModelToImageIndex(card)));
}

SpritePointer TableGraphicsLoader::CardBack()
{
    if (!m_cardBack)
        m_cardBack = BuiltIn("card/back");
    return m_cardBack;
}

SpritePointer TableGraphicsLoader::CardFullDeck()
{
    if (!m_cardFullDeck)
        m_cardFullDeck = BuiltIn("card/stock");
    return m_cardFullDeck;
}

}
