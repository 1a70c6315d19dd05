/*
 * Lets a test play the server's part: commands are kept by their code, Deliver hands a message to
 * the fitting one, and what the features send or report on the way is added to seen, each note
 * closed by a semicolon. Deliver clears seen first and checks at the end that the locks are
 * released, so a test can compare its result directly.
 */
#pragma once

#include "features/framework/host/GameAdapters.h"

namespace features {

// A host that carries the features' traffic to a game server, for which the tests answer. It notes what the
// features send and report.
class GameServer final : public Component,
                         public ICommsGameAdapter,
                         public IGeneralGameAdapter,
                         public IAdsGameAdapter,
                         public IGoodsGameAdapter {
    COMPONENT(GameServer)

public:
    void RegisterCommand(const std::shared_ptr<Command>& command) override
    {
        // A later command with the same code replaces the earlier one. The shared pointer keeps a
        // handler alive after its feature has gone.
        m_commands[command->Code()] = command;
    }
    void SendMessage(const MMessage& message) override { seen += ToText(message) + ";"; }
    void LockCommandQueue(QueueTypes) override { ++locks; }
    void UnlockCommandQueue(QueueTypes) override { --locks; }
    void ReportEvent(const std::string& name, const Json&, std::optional<int>) override
    {
        seen += name + ";";
    }

    void PopulateGoods(const TollgroveGoodsList&, const Ref<SceneObject>& container, const CellsCreated&,
                       const std::string&) override
    {
        seen += "goods on " + container->Name() + ";";
    }
    void OnCommsError(const std::string&) override {}
    bool IsRewardedVideoAdAvailable(const std::string&) override { return hasVideos; }
    Task<bool> PlayRewardedVideoAd(std::string location) override
    {
        seen += location + ";";
        co_return true;
    }

    // The four adapters are this one object, so their notes land in seen in the order of the
    // calls.
    GameAdapters Adapters()
    {
        GameAdapters host;
        host.general = this;
        host.comms = this;
        host.ads = this;
        host.goods = this;
        return host;
    }

    // Returns what the client has sent or noted meanwhile.
    std::string Deliver(const MMessage& message)
    {
        seen.clear();
        // at() throws if no command has this code, so the comms object must be created before a
        // message is delivered.
        m_commands.at(message.code)->Execute(message);
        EXPECT_EQ(locks, 0);
        return seen;
    }

    std::string seen;
    int locks = 0;
    bool hasVideos = false;

private:
    std::map<std::string, std::shared_ptr<Command>> m_commands;
};
}
