#include "engine/WorldTest.h"

#include "common/store/Purchaser.h"

using namespace common;

namespace {

// A platform that only records the calls that it gets.
class SilentStore final : public Owner, public PlatformStore {
public:
    void Initialize(const Definitions& products, Ref<Listener>) override { Note("init", products); }
    void FetchAdditionalProducts(const Definitions& products,
                                 std::function<void(std::optional<std::string>)> done) override
    {
        Note("fetch", products);
        fetched = std::move(done);
    }
    std::optional<Product> FindProduct(const std::string& id) const override
    {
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
        purchaser.Failed.Add(
            nullptr, [this](PurchaseFailReason reason) { store.calls += engine::NameOf(reason) + ' '; });
        purchaser.Completed.Add(
            nullptr, [this](const Product& product) { store.calls += "got:" + product.definition.id + ' '; });
        purchaser.InitPurchaser({{"a", "1", "a"}});
        store.calls.clear();
    }

    SilentStore store;
    Purchaser purchaser{&store};
};

}

TEST_F(PurchaserTest, TriesFiveTimesTwoSecondsApart)
{
    purchaser.PurchaseProduct("a", "Ann");
    world.Run(7.9);
    EXPECT_EQ(store.calls, "");
    world.Run(0.2);
    EXPECT_EQ(store.calls, "PurchasingUnavailable ");

    purchaser.PurchaseProduct("a", "Ann");
    world.Run(3);
    purchaser.OnInitialized();
    purchaser.PurchaseProduct("gone", "Ann");
    world.Run(10);
    EXPECT_EQ(store.calls, "PurchasingUnavailable buy:a for Ann ProductUnavailable ");
}

TEST_F(PurchaserTest, HandlesOnePurchaseAtATimeAndAddsProductsAfterwards)
{
    purchaser.OnInitialized();
    purchaser.UpdatePurchaser({{"a", "1", "a"}});
    purchaser.OnPurchaseCompleted(*store.FindProduct("a"));
    purchaser.OnPurchaseCompleted(*store.FindProduct("b"));
    purchaser.UpdatePurchaser({{"a", "1", "a"}, {"c", "1", "c"}});
    EXPECT_EQ(store.calls, "got:a ");
    purchaser.LeavePending();
    purchaser.OnPurchaseCompleted(*store.FindProduct("b"));
    EXPECT_EQ(store.calls, "got:a fetch:c got:b ");
}

TEST_F(PurchaserTest, StartsTheServiceAtMostFourTimes)
{
    purchaser.OnInitializeFailed("offline");
    purchaser.OnInitialized();
    purchaser.UpdatePurchaser({{"b", "1", "b"}});
    store.fetched("offline");
    for (int i = 0; i < 3; ++i)
        purchaser.OnInitializeFailed("offline");
    EXPECT_EQ(store.calls, "init:a fetch:b init:ab init:ab ");
    EXPECT_TRUE(Logged("Purchasing will be unavailable."));
}
