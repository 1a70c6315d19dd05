/*
 * Translates between the server's list of seats and the table's model. GenerateTableAndPlayers
 * turns the rows of that list into players, and the two functions that return BotData describe
 * bots in the form that a request for a table carries. The player's own row has to be seated
 * first, because it sets the offset from which the opponent's local place is counted. An unknown
 * seat letter or a missing seat throws an Error, and the model is given the table only after these
 * checks.
 */
#include "rummy/match/MultiPlayerUtils.h"

#include "rummy/models/RummyModelManager.h"
#include "rummy/models/RummyPlayer.h"

#include "cardGames/avatars/MAvatarController.h"
#include "cardGames/services/CardGamesLocalDataController.h"
#include "common/base/FormatUtils.h"
#include "common/base/Log.h"

namespace rummy {

namespace {

// The fields of one seat in the server's list.
enum SeatField { UserId, Name, Avatar = 3, Level, Country, Letter, Type, DeckId, CardBack, DeckAddress };

// The index of a letter is its seat number on the server, W being 0 and S being 3. Both
// conversions below rely on this order.
constexpr std::string_view seatLetters = "WNES";

// Nothing is escaped on the wire, so the avatar's JSON must do without braces and commas.
std::string AvatarText(const std::shared_ptr<MAvatarModel>& avatar)
{
    // For example, {"n":"Al","c":1} becomes ("n":"Al"~"c":1). A comma within a name turns into a
    // tilde as well. Without an avatar, the text is "()".
    std::string text = avatar ? avatar->ToJson().Write() : "{}";
    std::ranges::replace(text, '{', '(');
    std::ranges::replace(text, '}', ')');
    std::ranges::replace(text, ',', '~');
    return text;
}

std::string OptionalText(const CompositeParam& seat, int field)
{
    // Strips the quotes around the text, so "blue" in quotes yields the bare word. A field that is
    // empty or holds nothing but quotes yields an empty string.
    const std::string text = seat.IsEmpty(field) ? "" : seat.GetString(field);
    const size_t first = text.find_first_not_of('"');
    return first == std::string::npos ? "" : text.substr(first, text.find_last_not_of('"') - first + 1);
}

// The avatar holds the name as the player typed it. In the seat's own field, other characters stand for
// braces and commas.
std::string NameOf(const RummyUser& user, const CompositeParam& seat)
{
    const std::string name = user.Nickname();
    return name.empty() ? seat.GetString(Name) : name;
}

void SeatClient(RummyTable& table, const CompositeParam& seat, const std::shared_ptr<RummyUser>& user)
{
    // Holds the player's own seat on the server, such as 2 for "E". SeatOpponent needs it for
    // ServerToLocalPos.
    table.serverToLocalPos = int(MultiPlayerUtils::GetServerPosition(seat.GetString(Letter)));
    user->country = seat.GetString(Country);
    const auto player = std::make_shared<RummyPlayer>(table, 0, PlayerState::Connected, user);
    player->name = NameOf(*user, seat);
    table.SetPlayer(0, player);
}

void SeatOpponent(RummyTable& table, const CompositeParam& seat)
{
    // Only "4" makes a bot, and whatever else stands there counts as a connected person.
    const bool isBot = seat.GetString(Type) == "4"; // Servers mark people as they like.
    const int position =
        table.ServerToLocalPos(int(MultiPlayerUtils::GetServerPosition(seat.GetString(Letter))));
    const auto user = MultiPlayerUtils::GenerateUser(seat, isBot);
    user->deckModel = std::make_shared<CardDeckModel>();
    user->deckModel->id = OptionalText(seat, DeckId);
    user->deckModel->backPlayerCards = OptionalText(seat, CardBack);
    user->deckModel->inventoryViewAddr = OptionalText(seat, DeckAddress);

    const auto player = std::make_shared<RummyPlayer>(
        table, position, isBot ? PlayerState::Bot : PlayerState::Connected, user);
    player->name = NameOf(*user, seat);
    table.SetPlayer(position, player);
}

}

void MultiPlayerUtils::DeleteLastGameFlag()
{
    // MatchGate compares this id with the one in a message while there is a table.
    RummyModelManager::Instance()->lastGameID = "0";
}

std::string MultiPlayerUtils::IntToTablePosLetter(int pos)
{
    // A number outside 0 to 2, even a negative one, gives "S", so the index never leaves the
    // string.
    return std::string(1, seatLetters[pos >= 0 && pos < 3 ? size_t(pos) : 3]);
}

MultiPlayerUtils::ServerPosition MultiPlayerUtils::GetServerPosition(std::string_view text)
{
    // Accepts capitals, small letters and digits. Each group has four characters in the same
    // order, so the remainder gives the seat: "e" is at index 6 and "1" at index 9, which makes
    // them seats 2 and 1. Empty or longer text is refused.
    const size_t index = text.size() == 1 ? std::string_view("WNESwnes0123").find(text[0]) : text.npos;
    if (index == text.npos)
        throw Error("there is no seat " + std::string(text));
    return ServerPosition(index % seatLetters.size());
}

bool MultiPlayerUtils::GenerateTableAndPlayers(const CompositeParam& players,
                                               std::shared_ptr<RummyTable> table)
{
    const auto models = RummyModelManager::Instance();
    if (!table)
        table = std::make_shared<RummyTable>();
    // The player's own seat comes first, because the other one is counted from it.
    const auto user = models->GetUser();
    std::vector<const CompositeParam*> opponents;
    for (const CompositeParam* seat : players.Rows()) {
        if (seat->GetString(UserId) == std::to_string(user->userId))
            SeatClient(*table, *seat, user);
        else
            opponents.push_back(seat);
    }
    if (!table->GetPlayer(0))
        throw Error("the player has no seat at the table");
    for (const CompositeParam* seat : opponents)
        SeatOpponent(*table, *seat);
    // With two seats in use, an opponent has to end up at local place 1.
    if (!opponents.empty() && !table->GetPlayer(1))
        throw Error("the opponent has no seat at the table");
    // Comes last, so that a list that throws does not replace the table in the model.
    models->table = table;
    // False means that the player is still alone in the list.
    return !opponents.empty();
}

std::shared_ptr<RummyUser> MultiPlayerUtils::GenerateUser(const CompositeParam& userData, bool isBot)
{
    const int level = userData.GetInt(Level);
    const Json data = Json::TryParse(FormatUtils::ConvertJSONChars(userData.GetString(Avatar)));
    const auto avatar = MAvatarController::DeserializeAvatarData(data, isBot, level);
    // The avatar's own "n" is preferred, then the seat's field, then the default name. The seat's
    // name is wrapped in an object because NameIn looks for it under "n".
    if (data["n"].Text().empty()) {
        const std::string& name = userData.GetString(Name);
        avatar->nickName = name.empty() ? MAvatarController::defaultAvatarName
                                        : MAvatarController::NameIn(Json::Object({{"n", name}}));
    }
    const auto user = std::make_shared<RummyUser>();
    user->SetMAvatar(avatar);
    user->SetLevel(level, 1, 0, true);
    user->country = userData.GetString(Country);
    user->userId = userData.GetInt(UserId);
    return user;
}

MultiPlayerUtils::BotData MultiPlayerUtils::GenerateRandomBotData(const Match& match, int numberOfPlayers)
{
    BotData bots;
    for (const BotListItem& bot :
         CardGamesLocalDataController::Instance()->FetchRandomBots(numberOfPlayers)) {
        const int level = ModelManager::GetRandomBotLevel(match);
        const auto avatar = MAvatarController::GenerateMavatarForBot(bot.gender, bot.fbID, level);
        avatar->nickName = bot.nickname;
        // The number of bots so far picks the letter, so the first one gets "W" and the second one
        // "N". From the fourth on, all would share "S".
        bots.push_back({IntToTablePosLetter(int(bots.size())), AvatarText(avatar), level});
    }
    return bots;
}

MultiPlayerUtils::BotData
MultiPlayerUtils::ReGenerateBotDataFromExisting(const std::vector<std::shared_ptr<User>>& bots)
{
    // Letters are dealt afresh in the order of the list, whatever seats the bots had before. No
    // entry may be null, but a bot may lack an avatar.
    BotData data;
    for (const auto& bot : bots)
        data.push_back(
            {IntToTablePosLetter(int(data.size())), AvatarText(bot->GetMAvatar()), bot->GetLevel()});
    return data;
}

}
