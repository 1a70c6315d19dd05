#pragma once

#include "engine/core/Error.h"
#include "server/accounts/Player.h"

#include <array>
#include <deque>
#include <optional>

namespace server {

// With these, the client's stand-ins once signed in every player of the machine. They open no account any
// more.
constexpr std::array<std::string_view, 2> sharedIdentities{"eUy:stand-in-social-account",
                                                           "eUy3:stand-in-account"};

// Thrown if the accounts can't be read.
struct UnreadableAccounts : engine::Error {
    using Error::Error;
};

// The accounts and their sessions. The accounts are also kept in a file if its path is not empty.
class Players {
public:
    // Reads the copy if the file is missing or damaged, and keeps the damaged file beside it. A file is
    // damaged if it holds anything that the next Save would lose. Throws UnreadableAccounts if the copy is no
    // better, if a file can't be opened, or if a newer version of the game has saved it.
    explicit Players(std::string file);

    // Returns the owner of the first known identity, or a new player. Unowned identities go to that player,
    // but a device only to a new one: whoever signs out on a borrowed device must not stay signed in there.
    // Nor does a device lead to a player who has another account of the same service.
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
    void ForgetDevice(Player& player); // Its sessions there go on.
    void EndSessions() { m_sessions.clear(); }
    bool IsOnlyOneSignedIn(int player) const;

    // Writes the file if anything has changed, and then its copy. Returns false if the file can't be written.
    // The reason goes to the standard error stream. What has been saved stays so without a new copy, which
    // the next call tries to write again.
    bool Save();

private:
    void ReadCopy(const std::string& problem);
    bool Write(const std::string& path, const std::string& text);
    Player& Add();

    std::string m_file;
    std::string m_saved;
    bool m_isCopied = false;
    std::string m_problem; // that kept the last Save from writing
    std::map<int, Player> m_players;
    std::map<std::string, Session> m_sessions;
    std::deque<AccountSetup> m_prepared;
    std::optional<AccountSetup> m_newAccounts;
};

}
