/*
 * Checks the text that outgoing commands become on the wire. The fixture puts a table and the game
 * id 4711 into a model manager, and the static builders find that id without being handed it.
 * Messages are built first and encoded in the loop, so a case covers builder and encoder together.
 */
#include "rummy/match/RummyCommandsBuilder.h"

#include "engine/WorldTest.h"
#include "rummy/models/RummyModelManager.h"

using namespace rummy;

namespace {

class OutgoingMessages : public WorldTest {
protected:
    OutgoingMessages()
    {
        m_models->table = std::make_shared<RummyTable>();
        m_models->lastGameID = "4711";
    }

    Ref<RummyModelManager> m_models = SceneObject::Make("models")->Add<RummyModelManager>();
};

}

TEST_F(OutgoingMessages, HaveTheServersLayout)
{
    using Builder = RummyCommandsBuilder;
    const std::vector<Meld> melds{{CardsList("KHKDKC"), Meld::SET}, {CardsList("2S3S4S"), Meld::RUN}};
    const std::vector<CardsList> cards(melds.begin(), melds.end());
    // Omitting the card groups adds nothing, while an empty vector adds {}. Pickup drops both the
    // card and the groups it is given. A knock sends 6 first, then one 4 entry per meld, then the
    // discard; loose cards join the 6.
    const std::pair<MMessage, const char*> cases[] = {
        {Builder::BuildSimplePlayCommand(Move::Pickup, Card("KS"), cards), "C4{4711,{{2}}}"},
        {Builder::BuildSimplePlayCommand(Move::Discard, Card("KS"), cards),
         "C4{4711,{{3,KS}},{{KHKDKC},{2S3S4S}}}"},
        {Builder::BuildSimplePlayCommand(Move::Discard, Card("KS")), "C4{4711,{{3,KS}}}"},
        {Builder::BuildSimplePlayCommand(Move::DrawDiscard, {}, std::vector<CardsList>()),
         "C4{4711,{{8}},{}}"},
        {Builder::BuildKnockPlayCommand(melds, {}, Card("9H")),
         "C4{4711,{{6},{4,KHKDKC},{4,2S3S4S},{3,9H}}}"},
        {Builder::BuildKnockPlayCommand({}, CardsList("5C7D"), Card("9H")), "C4{4711,{{6,5C7D},{3,9H}}}"},
        {Builder::BuildSimpleAddToMeldCommand("5S", "N1", true), "C4{4711,{{5,5S,N1,0}}}"},
        {Builder::BuildSimpleSwitchCommand("5S", "W2"), "C4{4711,{{13,5S,W2}}}"},
        {Builder::BuildSendChatCommand("T3", "dropped"), "CA{4711,{T3}}"},
        {Builder::BuildSendChatCommand(Builder::freeChatId, "hi"), "CA{4711,{free chat!!!,hi}}"},
        {Builder::BuildCheatCommand(EndRoundResult::HitTheWall), "X2{4711,9}"},
        {Builder::BuildEndRoundGapCheatCommand(false, 30), "X3{4711,2,30}"},
    };
    for (const auto& [message, wire] : cases)
        EXPECT_EQ(Encoder::Encode(message), wire);
    // A knock has its own builder, so the simple one must throw instead of sending an incomplete
    // move.
    EXPECT_THROW(Builder::BuildSimplePlayCommand(Move::Knock), ArgumentError);
}
