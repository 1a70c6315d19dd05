/*
 * Checks that a feature command holds the message queue while it handles a reply and lets it go
 * afterwards, even when reading fails. Comms counts the locks, and Rolls notes in seen what it was
 * told and whether the lock was held then.
 */
#include "features/framework/host/TollgroveFeatureCommand.h"

#include "engine/WorldTest.h"
#include "support/ErrorText.h"

namespace features::featureCommandTest {

class Comms final : public Component, public ICommsGameAdapter {
    COMPONENT(Comms)

public:
    void LockCommandQueue(QueueTypes) override { ++locks; }
    void UnlockCommandQueue(QueueTypes) override { --locks; }

    // Locks minus unlocks: 1 while a message is handled, 0 before and after.
    int locks = 0;
};
REGISTER_COMPONENT(Comms)

class Rolls final : public TollgroveFeatureCommand<int> {
public:
    explicit Rolls(const Ref<Comms>& comms) : TollgroveFeatureCommand(comms), m_comms(comms) {}
    std::string Code() const override { return "F9"; }

    std::string seen;

private:
    int ParseData(const MMessage& message) const override { return message.GetInt(1); }
    void OnDataReceived(const int& rolls) override { seen = Format("{0} rolls", rolls) + Lock(); }
    void OnErrorReceived(const std::string& error) override { seen = error + Lock(); }
    // Adds to the noted text if the lock is not held exactly once, so the comparison with the
    // expected text fails.
    std::string Lock() const { return m_comms->locks == 1 ? "" : ", unlocked"; }

    Ref<Comms> m_comms;
};

using FeatureCommandTest = WorldTest;

TEST_F(FeatureCommandTest, OthersWaitUntilAMessageIsHandled)
{
    const auto comms = SceneObject::Make("Comms")->Add<Comms>();
    Rolls command(comms);
    // The first number is the status: 0 brings data, others bring an error text, even if data
    // follows as in the third case.
    const std::pair<MMessage, const char*> cases[] = {
        {MMessage("F9", {0, 25}), "25 rolls"},
        {MMessage("F9", {1}), "no active plan"},
        {MMessage("F9", {2, 25}), "internal server error"},
        {MMessage("F9", {-7}), "unknown error"},
    };
    for (const auto& [message, expected] : cases) {
        command.Execute(message);
        EXPECT_EQ(command.seen, expected);
        EXPECT_EQ(comms->locks, 0);
    }
    // Status 0 promises data, but there is none to read. The error reaches the caller, and the
    // lock must still be released.
    EXPECT_NE(ErrorText([&] { command.Execute(MMessage("F9", {0})); }), "");
    EXPECT_EQ(comms->locks, 0) << "an unreadable message must not stop the others";
}

}
