#include "server/match/Tutorials.h"

#include "server/Files.h"
#include "server/accounts/Player.h"

#include <algorithm>

namespace server {

namespace {

constexpr auto recordName = "lessons"; // how many have been postponed, by game

const Json& Data()
{
    static const Json data = ReadData("tutorials.json");
    return data;
}

const char* KeyOf(bool isRummy51)
{
    return isRummy51 ? "rummy51" : "games";
}

int GamesOf(const Player& player, bool isRummy51)
{
    return isRummy51 ? player.contractGames : player.ginGames;
}

const Json& LessonOfGame(const Json& lessons, int game)
{
    static const Json none;
    const auto found =
        std::ranges::find_if(lessons, [=](const Json& each) { return each["lesson"].Int() == game; });
    return found == lessons.end() ? none : *found;
}

const Json& RecordOf(const Player& player, const char* name)
{
    static const Json none;
    const auto found = player.records.find(name);
    return found == player.records.end() ? none : found->second;
}

}

std::optional<MatchSetup> TutorialFor(const Player& player, const TableOffer& table, bool isPlain)
{
    const char* key = KeyOf(table.isRummy51);
    const int games = GamesOf(player, table.isRummy51);
    const Json& lessons = Data()[key];
    const Json& game = isPlain ? LessonOfGame(lessons, games + 1)
                               : lessons[size_t(games - RecordOf(player, recordName)[key].Int())];
    const char* skippedFlag = table.isRummy51 ? "Rummy51LessonsSkipped" : "LessonsSkipped";
    const bool isSkipped = RecordOf(player, "clientCache")[skippedFlag].Int() != 0;
    const bool isRegular = (table.isRummy51 || table.variant == 'R') && table.subVariant == 'R';
    if (!game || isSkipped || !isRegular || table.buyIn > Data()["highestBuyIn"].Long())
        return std::nullopt;

    MatchSetup setup{.seat = North, .firstMover = game["firstMover"].Text() == "W" ? West : North};
    setup.turnTime = std::chrono::seconds(Data()["turnSeconds"].Int()); // nobody loses a lesson by reading
    setup.deals.push_back(
        {game["west"].Text(), game["north"].Text(), game["upCard"].Text(), game["stock"].Text()});
    for (const Json& move : game["botMoves"])
        setup.botMoves.push_back(move.Text());
    setup.lesson = game["lesson"].Int();
    return setup;
}

void PostponeLesson(Player& player, bool isRummy51)
{
    if (GamesOf(player, isRummy51) > Data()["gamesWithLessons"].Int())
        return;
    Json& postponed = player.records[recordName];
    const char* key = KeyOf(isRummy51);
    postponed.Set(key, postponed[key].Int() + 1);
}

void ForgetPostponedLessons(Player& player, bool isRummy51)
{
    player.records[recordName].Remove(KeyOf(isRummy51));
}

}
