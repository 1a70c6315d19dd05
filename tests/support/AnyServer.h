#pragma once

#include "server/World.h"
#include "support/Scenario.h"

// What a test's server speaks: also what ours adds to the protocol, or only what every server of the game
// does (docs/servers.md).
enum class Protocol { Extended, Plain };
ENUM_NAMES(Protocol, Extended, Plain)

inline void LetSpeak(server::LocalServer& server, Protocol protocol)
{
    server.Access([=](server::World& world) { world.isPlain = protocol == Protocol::Plain; });
}

// A fault policy: the server leaves out of its answers what is 0, false or empty, as others do.
//
//     m_server.SetFaultPolicy(LeaveOutDefaults);
std::optional<server::Fault> LeaveOutDefaults(std::string_view where, std::string_view text);

// Runs the tests of a fixture with both protocols. They are the main roads, which lead through every server.
//
//     using StoreOfAnyServer = OfAnyServer<Store>;
//     TEST_P(StoreOfAnyServer, SellsCoins) { ... }
//     INSTANTIATE_TEST_SUITE_P(Store, StoreOfAnyServer, bothProtocols, NameOfProtocol);
template <class Fixture>
class OfAnyServer : public Fixture, public testing::WithParamInterface<Protocol> {
protected:
    OfAnyServer() { LetSpeak(this->m_server, this->GetParam()); }
    bool IsServerPlain() const { return this->GetParam() == Protocol::Plain; }
};

inline const auto bothProtocols = testing::Values(Protocol::Extended, Protocol::Plain);
inline std::string NameOfProtocol(const testing::TestParamInfo<Protocol>& info)
{
    return engine::NameOf(info.param);
}
