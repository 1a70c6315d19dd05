#include "rummy/contests/RummyContestsController.h"

#include "cardGames/lobby/FeaturePlace.h"
#include "cardGames/lobby/Openers.h"
#include "cardGames/lobby/TableMarks.h"
#include "cardGames/marketing/banners/IMSInjectorFactory.h"
#include "common/marketing/IMSController.h"
#include "rummy/contests/ContestHatView.h"
#include "rummy/contests/ContestOffers.h"
#include "rummy/marketing/OfferedTableMarks.h"
#include "rummy/match/MatchServices.h"
#include "rummy/models/RummyModelParser.h"
#include "rummy/models/RummyTableFilterData.h"

namespace rummy {

REGISTER_COMPONENT(RummyContestsController)

void RummyContestsController::OnCreated()
{
    ContestsController::OnCreated();
    RummyModelParser::LevelUp.Add(this, &RummyContestsController::GetContests);

    const auto medal = ui::Theme::Sprites().Find("contests/medal-1");
    TableMarks::Add(this, MetaType::Contest, [this, medal](const Match& offer) -> std::optional<TableMark> {
        const auto* match = dynamic_cast<const RummySitAndGoMatch*>(&offer);
        if (match && UserOverContestMinLevel() && GetContestForMatch(*match))
            return TableMark{.icon = medal};
        return std::nullopt;
    });
    Models().m_contestList->OnContestDataChanged.Add(this, [] { TableMarks::Changed.Raise(); });
    OfferedTableMarks::ContestHatPlaced.Add(this, [](const auto& place, const auto& table) {
        Template::Make<ContestHatView>("contests/Hat", place)->SetTable(table);
    });
    Openers::Templates.Add(this, IMSController::IMS_BEST_PRIZE_CONTEST_TEMPLATE,
                           [](const auto& zone, PopupManager::AddMode mode) {
                               PopupManager::Instance()->Show<IMSBestPrizeContestPopup>(mode, {}, zone);
                           });
    Openers::Templates.Add(this, IMSController::IMS_LEADER_BOARD_CONTEST_TEMPLATE,
                           [](const auto& zone, PopupManager::AddMode mode) {
                               PopupManager::Instance()->Show<IMSContestLeaderBoardPopup>(mode, {}, zone);
                           });
    Openers::InjectorsByTemplate.Add(this, IMSInjectorFactory::IMS_HIGH_PRIZE_CONTEST_TEMPLATE,
                                     std::make_shared<IMSBestPrizeContestInjector>);
    Openers::FooterButtons.Add(this, MetaType::Contest, {Template::Find("contests/FooterButton"), 5});
    FeaturePlace::Views.Add(this, FeaturePlace::Of::Contest, Template::Find("contests/TablePanel"));
}

ContestsController::ContestPointer
RummyContestsController::GetContestForMatch(const RummySitAndGoMatch& match)
{
    for (const auto& contest : Models().m_contestList->OngoingContests()) {
        const auto* filter = dynamic_cast<const RummyTableFilterData*>(contest->m_tableFilterData.get());
        if (filter && match.m_buy_in >= filter->m_minBuyIn && match.m_buy_in <= filter->m_maxBuyIn &&
            filter->IsVariantContained(match.Variant) && filter->IsGameTypeContained(match.GameType))
            return filter->m_specialOnly && !match.is_special ? nullptr : contest;
    }
    return nullptr;
}

}
