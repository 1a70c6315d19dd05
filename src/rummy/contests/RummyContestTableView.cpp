/*
 * Fills a contest's table panel with the title of the game and an info bubble that tells at which
 * tables a match counts. SetData lets the base class do its part first and then reads the
 * contest's rummy filter. TitlesOf turns the variants and subvariants of that filter into titles
 * by asking GameTitle about a scratch table.
 */
#include "cardGames/contests/ContestWidgets.h"
#include "common/widgets/InfoBubbleContainer.h"
#include "rummy/models/RummySitAndGoMatch.h"
#include "rummy/models/RummyTableFilterData.h"
#include "rummy/models/TableTexts.h"

#include "engine/data/Collections.h"

namespace rummy {

namespace {

// Also tells the game and its variants.
class RummyContestTableView final : public ContestTableView {
    COMPONENT(RummyContestTableView)

public:
    void SetData(const Contest& contest) override;

private:
    Ref<ui::LabelBase> m_game;
};

REGISTER_COMPONENT(RummyContestTableView, m_game)

// The titles that the lobby's tables of these kinds have.
std::vector<std::string> TitlesOf(const RummyTableFilterData& filter)
{
    std::vector<std::string> titles;
    RummySitAndGoMatch table;
    for (const Variant variant : filter.playingVariants) {
        table.variant = variant;
        titles.push_back(variant == Variant::Regular ? "Regular" : GameTitle(table));
    }
    // The loop above leaves its last variant in the table. Without this reset, the titles of the
    // subvariants would be those of that variant too.
    table.variant = Variant::Regular;
    for (const SubVariant subVariant : filter.playingSubVariants) {
        table.subVariant = subVariant;
        if (subVariant != SubVariant::Regular)
            titles.push_back(GameTitle(table));
    }
    return titles;
}

void RummyContestTableView::SetData(const Contest& contest)
{
    ContestTableView::SetData(contest);
    const auto* filter = dynamic_cast<const RummyTableFilterData*>(contest.tableFilterData.get());
    // A contest with no filter, or with a filter of another type, keeps what the base class has
    // set.
    if (!filter)
        return;
    RummySitAndGoMatch table;
    table.gameType = filter->gameType;
    m_game->SetText(GameTitle(table));
    const auto titles = TitlesOf(*filter);
    // An empty list means that the filter names no variant, so the bubble sets no limit.
    m_infoBubbleContainer->SetData(titles.empty() ? "<b>Counts at all these tables</b>"
                                                  : Format("<b>Counts at these {0} tables</b>\n{1}",
                                                           m_game->Text(), engine::data::Join(titles, ", ")));
}

}

}
