#pragma once

#include "server/accounts/Player.h"

#include <deque>
#include <optional>

namespace server {

// The accounts and their sessions. The accounts are also kept in a file if its path is not empty.
class Players {
public:
    // Throws an Error that names the entry if the file holds anything that the next Save would lose.
    explicit Players(std::string file);

    // Returns the owner of the first known identity, or a new player. Unowned identities go to that player.
    Player& Recognise(const std::vector<std::string>& identities);
    Player& Create(const AccountSetup& setup);
    // The next account that Recognise creates gets this setup.
    void Prepare(const AccountSetup& setup) { m_prepared.push_back(setup); }
    // All further ones get this setup, in place of a new player's start.
    void StartNewAccountsWith(const AccountSetup& setup) { m_newAccounts = setup; }

    Player* Find(int id);
    Player* FindOwner(const std::string& identity); // or null
    std::map<int, Player>& All() { return m_players; }

    struct Session {
        int player;
        std::string device;
    };
    std::string OpenSession(Player& player); // returns its token
    void ResumeSessions();                   // the last one of each player, after a server was killed
    const Session* FindSession(const std::string& token) const;
    void EndSessions() { m_sessions.clear(); }
    bool IsOnlyOneSignedIn(int player) const;

    // Writes the file and a copy of it if anything has changed. Returns false, after reporting the reason on
    // the standard error stream, if that is not possible.
    bool Save();

private:
    Player& Add();

    std::string m_file;
    std::string m_saved;
    std::string m_problem; // that kept the last Save from writing
    std::map<int, Player> m_players;
    std::map<std::string, Session> m_sessions;
    std::deque<AccountSetup> m_prepared;
    std::optional<AccountSetup> m_newAccounts;
};

}
