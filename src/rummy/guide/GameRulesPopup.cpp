/*
 * Fills the rules popup for the match that the model manager reports as active, and leaves
 * everything as it is without one. Init picks one of three ways: numbered pages for Contract, a
 * coins page for a regular match that pays for points, and a gin page for the rest. All three end
 * in ShowContent, which turns on one picture and sets both texts. Only the numbered pages use
 * m_page, which the arrow handlers move by one.
 */
#include "rummy/guide/GameRulesPopup.h"

#include "common/base/Log.h"
#include "foundation/Wording.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/models/RummyTable.h"
#include "rummy/models/TableTexts.h"
#include "rummy/rules/GinVariant.h"

namespace rummy {

namespace {

struct Page {
    const char* title;
    const char* description;
};

// The order here is the order on screen, and the index is also part of the picture's name. A page
// inserted in the middle therefore shifts the pictures of those after it. The page count follows
// from the array's size.
constexpr Page rummy51Pages[] = {
    {"Get rid of all cards",
     "Lay runs of one suit, and sets of one rank in different suits. Discard the last card, and you score "
     "your opponent's cards and 25 bonus points. An ace counts 11, and a joker 25."},
    {"Open with 51 points",
     "Your first melds must be worth at least 51 points together, and be laid in one turn. "
     "An ace counts 1 below the two, and 11 elsewhere. A joker counts as the card that it stands for."},
    {"Add to the melds",
     "Once you have opened, you may add cards to all melds on the table, including your opponent's. "
     "You may also take a joker by laying the card that it stands for."},
    {"Hunt for 50 bonus points",
     "Go out in the turn of your first melds. They needn't be worth 51 points then, and "
     "the bonus is 50 points, not 25."},
};

// Returns the limit of the round that is played, or that of the variant.
std::string KnockingRuleOf(const GinVariant& variant)
{
    // A table's own limit comes first, even for Oklahoma. Without a table Oklahoma has no number
    // to give, so a sentence takes its place.
    if (const auto table = RummyModelManager::Instance()->GetTable())
        return KnockingRule(table->maximumDeadwood);
    return variant.variant == Variant::Oklahoma ? "The first open card sets the limit"
                                                : KnockingRule(variant.maxDeadwood);
}

}

REGISTER_COMPONENT(GameRulesPopup, m_logo, m_pictures, m_title, m_description, m_pageText, m_previousArrow,
                   m_nextArrow, OnNextPage, OnPreviousPage)

void GameRulesPopup::Init()
{
    const auto match = RummyModelManager::Instance()->ActiveRummyMatch();
    if (!match)
        return;
    m_logo->SetText(GameTitle(*match));
    // The order of the cases matters. A match of another gin variant gets the gin page even if it
    // pays for points, because the coins page is for the regular variant alone.
    if (match->gameType == GameType::Contract)
        ShowRummy51Page(0);
    else if (match->variant == Variant::Regular && match->PaysForPoints())
        ShowCoinsForPoints(*match);
    else
        ShowGinRules(*match);
}

void GameRulesPopup::ShowGinRules(const RummySitAndGoMatch& match)
{
    const GinVariant* variant = GinVariant::Find(match.variant);
    if (!variant)
        return LogError(Format("no variant implementation in the game rules: {0}", match.variant));
    std::string picture(engine::NameOf(match.variant));
    // A variant with a picture of its own uses it. The others share "Emblem", whose cards are
    // filled from the variant: entry 0 goes to Card0, entry 1 to Card1, so the prefab needs a card
    // for each entry.
    if (!m_pictures->Find(picture)) {
        picture = "Emblem";
        for (size_t i = 0; i < variant->emblem.size(); ++i)
            m_pictures->Need<ui::Image>(Format("Emblem/Card{0}/Face", i))
                ->SetSprite(Format("card/{0}", variant->emblem[i]));
    }
    ShowContent(picture, KnockingRuleOf(*variant), std::string(variant->difference));
}

void GameRulesPopup::ShowCoinsForPoints(const RummySitAndGoMatch& match)
{
    const std::string picture = "CoinsForPoints";
    // The label is a path below the picture, such as "CoinsForPoints/Point/Sum/Number".
    const auto show = [&](const std::string& label, int64_t coins) {
        m_pictures->Need<ui::LabelBase>(picture + label)->SetText(wording::Amount(coins));
    };
    show("/Point/Sum/Number", match.coins4PointsFactor);
    // The buy-in is lost as well, so a buy-in of 500 with a cap of 2000 shows 2500.
    show("/Most/Sum/Number", match.buyIn + match.coins4PointsCap);
    if (match.coins4PointsCap <= 0) { // The loss has no limit.
        m_pictures->Need(picture + "/Most")->SetActive(false);
        m_pictures->Need(picture + "/Point")->SetAnchoredPosition({});
    }
    ShowContent(picture, "Coins for points",
                "Besides the buy-in, the loser pays for each point between the two scores.");
}

void GameRulesPopup::ShowRummy51Page(int page)
{
    constexpr int totalPages = std::size(rummy51Pages);
    // The arrow handlers pass the next index unchecked, and the clamp keeps it inside the array:
    // with four pages, 4 becomes 3 and -1 becomes 0.
    m_page = std::clamp(page, 0, totalPages - 1);
    m_previousArrow->SetActive(m_page > 0);
    m_nextArrow->SetActive(m_page < totalPages - 1);
    m_pageText->SetText(Format("{0}/{1}", m_page + 1, totalPages));
    ShowContent(Format("Kalooki51_{0}", m_page), rummy51Pages[m_page].title,
                rummy51Pages[m_page].description);
}

void GameRulesPopup::ShowContent(const std::string& picture, std::string title, std::string description)
{
    // Looks at direct children only, and turns off the picture shown before. If no child has this
    // name, none stays visible.
    for (const auto& each : m_pictures->Children())
        each->SetActive(each->Name() == picture);
    m_title->SetText(std::move(title));
    m_description->SetText(std::move(description));
}

}
