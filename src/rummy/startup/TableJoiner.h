#pragma once

#include "foundation/Waiting.h"
#include "rummy/match/MatchLobby.h"
#include "rummy/startup/LoginResponseParsed.h"

#include <memory>
#include <string>

namespace rummy {

// Takes the player from the lobby to a table: a new one, or the one at which a match is still running. It
// checks that the player may sit there, loads the table's graphics, and hands over to the GameController.
class TableJoiner final : public Component, public MatchLobby {
    COMPONENT(TableJoiner)

public:
    static Ref<TableJoiner> Instance() { return MatchLobby::Instance().As<TableJoiner>(); }

    // Checks level, vouchers and coins, and tells the player what is missing.
    bool CanPlayInTable(const MatchPointer& match) override;
    static MatchPointer FindUnlockedTableByBuyIn(int64_t buyIn);
    static MatchPointer FindDearestTableWithin(int64_t coins); // null if the player can't afford any

    // Ignored for two seconds after a join, so that a double tap joins once. A search that has ended sooner
    // allows another join.
    void ConnectToTable(const MatchPointer& match) override;
    void JoinAgain(const MatchPointer& match) override;
    void ConnectToFirstTable();
    void AllowJoin() { m_blockedUntil = 0; }

    void ReturnToTable(const MatchPointer& match) override; // when its art has been loaded
    // Returns to the match that the login has named. Returns false if there is none.
    bool StartReconnectFlow();
    LoginResponseParsed::ReconnectData runningMatch; // The player may still sit at another table.
    void OnReconnectFailed(const std::string& extraMessage) override;
    void RefreshAccount() override;

protected:
    void OnFirstFrame() override;

private:
    enum class Purpose { Join, Reconnect };

    void LoadGraphics(const MatchPointer& match, Purpose purpose);
    void OnArtOfRunningMatch();
    void OnGraphicsLoaded(bool tableLoaded, const MatchPointer& match);
    void ReturnToLobby(const std::string& message);

    double m_blockedUntil = 0; // in real time
    Purpose m_purpose = Purpose::Join;
    Waiting m_waiting; // for the table's graphics
};

}
