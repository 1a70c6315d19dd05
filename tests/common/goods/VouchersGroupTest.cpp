/*
 * Checks that a group keeps its vouchers sorted by expiry and all of one value, drops the expired
 * ones, and tells listeners of changes. Expiring builds vouchers relative to the current local
 * time, and Ids joins their ids to show the order. The exact comparisons of times need LocalNow to
 * stand still while a test runs.
 */
#include "engine/WorldTest.h"
#include "support/ErrorText.h"

#include "common/goods/VouchersGroup.h"

using namespace common;
using engine::data::DateTime;
using engine::data::TimeSpan;

class VouchersGroupTest : public WorldTest {
protected:
    static Voucher Expiring(const std::string& id, double seconds, int32_t value = 500)
    {
        return {id, DateTime::LocalNow() + TimeSpan::FromSeconds(seconds), value};
    }
    static std::string Ids(const VouchersGroup& group)
    {
        std::string ids;
        for (const auto& voucher : group.vouchers)
            ids += voucher.id;
        return ids;
    }

    VouchersGroup m_group;
};

TEST_F(VouchersGroupTest, KeepsVouchersOfOneWorthByExpiry)
{
    // An empty group answers with the current time.
    EXPECT_EQ(m_group.EarliestExpireTime(), DateTime::LocalNow());
    for (const auto& [id, seconds] : {std::pair("c", 30), {"a", 10}, {"b", 20}})
        m_group.AddVoucher(Expiring(id, seconds));
    EXPECT_EQ(Ids(m_group), "abc");
    EXPECT_EQ(m_group.vouchersValue, 500);
    EXPECT_EQ(m_group.EarliestExpireTime(), Expiring("", 10).expireTime);

    // At 5 seconds "d" would come first, but its value of 100 is refused before the list changes.
    EXPECT_EQ(ErrorText([&] { m_group.AddVoucher(Expiring("d", 5, 100)); }),
              "Cannot add voucher with value 100 to list with value 500");
    EXPECT_EQ(Ids(m_group), "abc");
}

TEST_F(VouchersGroupTest, DropsWhatExpiresNow)
{
    // Zero is the boundary: "b" expires exactly now and goes, "c" has a second left and stays.
    for (const auto& [id, seconds] : {std::pair("a", -1), {"b", 0}, {"c", 1}})
        m_group.AddVoucher(Expiring(id, seconds));
    m_group.RemoveExpiredVouchers();
    EXPECT_EQ(Ids(m_group), "c");
}

TEST_F(VouchersGroupTest, TellsItsListenersButNotThoseOfItsCopies)
{
    engine::Owner listener;
    int updates = 0;
    m_group.OnVoucherUpdate.Add(&listener, [&] { ++updates; });

    m_group.AddVoucher(Expiring("a", 10));
    EXPECT_EQ(updates, 1);
    // The voucher goes into a temporary copy, so removing "b" from the original finds nothing and
    // tells nobody.
    VouchersGroup(m_group).AddVoucher(Expiring("b", 10));
    EXPECT_FALSE(m_group.RemoveVoucherById("b"));
    EXPECT_EQ(updates, 1);
    EXPECT_EQ(m_group.RemoveVoucherById("a")->id, "a");
    EXPECT_EQ(updates, 2);
}
