#pragma once

#include "rummy/models/RummyTableFilterData.h"
#include "rummy/models/RummyUser.h"
#include "rummy/models/RummyWorld.h"

#include "cardGames/parsers/CardGamesModelParser.h"

namespace rummy::parsers {

// Reads what only rummy knows: its lobby, its players, and the ends of its matches.
class RummyModelParser final : public cardGames::parsers::CardGamesModelParser {
public:
    using ContestPointer = std::shared_ptr<cardGames::models::Contest>;
    using EndGameExtraData = cardGames::models::EndGameExtraData;
    using WorldPointer = std::shared_ptr<cardGames::models::World>;

    // --- the lobby and its players
    static std::vector<WorldPointer> ParseLobbyRooms(const Json& lobby);
    static std::shared_ptr<models::RummySitAndGoMatch> ParseRummyMatch(const Json& json,
                                                                       models::RummyWorld* world = nullptr);
    static std::shared_ptr<models::RummyUser> ParseUser(const Json& player);

    // --- a match
    // What came along with its beginning, packed. Null if there is none.
    static ContestPointer HandleContests(const std::string& data);
    static std::optional<std::string> GetVoucherID(const std::string& data);
    // What came along with the end of a round or of the match. Between rounds there is nothing.
    static EndGameExtraData ParseEndGameExtraData(const Json& data);
    static common::models::LevelData ParseLevelData(const Json& levelUp);

    static engine::Event<std::int32_t> LevelUp; // the new level
    static engine::Event<const EndGameExtraData&> OnEndGameData;
    // Balances that look wrong are reported. The match tells when they are not.
    static std::function<bool()> dont_report_if_balance_is_zero;
    static std::function<bool()> RoundEndedByHittingTheWallOrOnDisconnection;

    // --- which tables a filter lets through, in words
    static std::string HandleVariants(const models::RummyTableFilterData& filter);
    static std::string HandleSubVariants(const models::RummyTableFilterData& filter);

    // --- rummy's own kinds of models
    std::shared_ptr<cardGames::models::User> CreateUser() const override;
    std::shared_ptr<cardGames::models::Mission> CreateMission(engine::data::DateTime end) const override;
    std::shared_ptr<cardGames::models::Mission>
    CreateMissionWithProgress(const cardGames::models::Mission& mission,
                              const cardGames::models::AdHocMissionProgress& progress) const override;
    std::shared_ptr<cardGames::models::Challenge> CreateChallenge(std::int32_t order_id,
                                                                  std::int32_t progress, std::int32_t prize,
                                                                  cardGames::models::ChallengeStatus status,
                                                                  GoodsPointer imsGoodsList) const override;

private:
    std::shared_ptr<cardGames::models::Challenge> ParseChallengePackage(const Json& json) const override;
    FilterPointer ReadTableFilter(const Json& json) const override;
    FilterPointer ReadContestFilter(const Json& json) const override;
};

}
