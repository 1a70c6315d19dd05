/*
 * Drives the purchaser against a store that does nothing by itself. The calls to the store and the
 * events of the purchaser go into one text, m_store.calls, so the tests compare the order of both.
 * The replies of the platform are played by the tests, which call the purchaser's On... methods or
 * the callback of a fetch.
 */
#include "engine/WorldTest.h"

#include "common/store/Purchaser.h"

using namespace common;

namespace {

// A platform that only records the calls that it gets.
class SilentStore final : public Owner, public PlatformStore {
public:
    // The listener is not told anything, so the purchaser is not ready until a test calls
    // OnInitialized.
    void Initialize(const Definitions& products, Ref<Listener>) override { Note("init", products); }
    void FetchAdditionalProducts(const Definitions& products,
                                 std::function<void(std::optional<std::string>)> done) override
    {
        Note("fetch", products);
        // Kept for the test to answer later. It is empty before the first fetch, and calling it
        // then would throw.
        fetched = std::move(done);
    }
    std::optional<Product> FindProduct(const std::string& id) const override
    {
        // Any id is found, but "gone" is not available for purchase.
        return Product{{id, "1", id}, id != "gone"};
    }
    void StartPurchase(const std::string& id, const std::string& account) override
    {
        calls += "buy:" + id + " for " + account + ' ';
    }
    void ConfirmPendingPurchase(const Product&) override { calls += "confirm "; }
    std::string PlatformName() const override { return "Silent"; }

    std::string calls;
    std::function<void(std::optional<std::string>)> fetched;

private:
    void Note(const std::string& call, const Definitions& products)
    {
        calls += call + ':';
        for (const auto& product : products)
            calls += product.id;
        calls += ' ';
    }
};

class PurchaserTest : public WorldTest {
protected:
    PurchaserTest()
    {
        m_purchaser.Failed.Add(nullptr, [this](PurchaseFailReason reason, const std::string&) {
            m_store.calls += engine::NameOf(reason) + ' ';
        });
        m_purchaser.Completed.Add(nullptr, [this](const Product& product) {
            m_store.calls += "got:" + product.definition.id + ' ';
        });
        m_purchaser.InitPurchaser({{"a", "1", "a"}});
        // Drops the "init:a" of the first start, so that the tests begin with an empty text.
        m_store.calls.clear();
    }

    // Declared before the purchaser, which holds its address: members are destroyed in reverse
    // order, so the store outlives it.
    SilentStore m_store;
    Purchaser m_purchaser{&m_store};
};

}

TEST_F(PurchaserTest, TriesFiveTimesTwoSecondsApart)
{
    m_purchaser.PurchaseProduct("a", "Ann");
    // The tries come at 0, 2, 4, 6 and 8 seconds. Nothing is told at 7.9, and the failure is there
    // at 8.1.
    m_world.Run(7.9);
    EXPECT_EQ(m_store.calls, "");
    m_world.Run(0.2);
    EXPECT_EQ(m_store.calls, "PurchasingUnavailable ");

    m_purchaser.PurchaseProduct("a", "Ann");
    m_world.Run(3);
    // The service is ready at 3 seconds, so the try at 4 seconds succeeds.
    m_purchaser.OnInitialized();
    m_purchaser.PurchaseProduct("gone", "Ann");
    m_world.Run(10);
    EXPECT_EQ(m_store.calls, "PurchasingUnavailable buy:a for Ann ProductUnavailable ");
}

TEST_F(PurchaserTest, HandlesOnePurchaseAtATimeAndAddsProductsAfterwards)
{
    m_purchaser.OnInitialized();
    // Nothing is new in this list, so it causes no fetch.
    m_purchaser.UpdatePurchaser({{"a", "1", "a"}});
    m_purchaser.OnPurchaseCompleted(*m_store.FindProduct("a"));
    // The purchase of "a" is still open, so this one is dropped and not queued: "b" arrives only
    // when it is reported again below. The fetch of "c" does wait, and begins with LeavePending.
    m_purchaser.OnPurchaseCompleted(*m_store.FindProduct("b"));
    m_purchaser.UpdatePurchaser({{"a", "1", "a"}, {"c", "1", "c"}});
    EXPECT_EQ(m_store.calls, "got:a ");
    m_purchaser.LeavePending();
    m_purchaser.OnPurchaseCompleted(*m_store.FindProduct("b"));
    EXPECT_EQ(m_store.calls, "got:a fetch:c got:b ");
}

TEST_F(PurchaserTest, StartsTheServiceAtMostFourTimes)
{
    m_purchaser.OnInitializeFailed("offline");
    m_purchaser.OnInitialized();
    m_purchaser.UpdatePurchaser({{"b", "1", "b"}});
    m_store.fetched("offline");
    // The first start was made in the fixture, the second after the failure above and the third
    // after the failed fetch. The first round makes the fourth, and the other two start nothing.
    for (int i = 0; i < 3; ++i)
        m_purchaser.OnInitializeFailed("offline");
    EXPECT_EQ(m_store.calls, "init:a fetch:b init:ab init:ab ");
    EXPECT_TRUE(Logged("Purchasing will be unavailable."));
}
