/*
 * Checks the order, the expiry and the events of a group of vouchers that share one value. The
 * tests build vouchers relative to the present with Expiring and read the order back with Ids,
 * which joins the one-letter ids.
 */
#include "engine/WorldTest.h"
#include "support/ErrorText.h"

#include "common/store/VouchersGroup.h"

using namespace common;
using engine::data::DateTime;
using engine::data::TimeSpan;

class VouchersGroupTest : public WorldTest {
protected:
    // Some tests compare such times exactly, which needs LocalNow to stand still while no frame is
    // stepped.
    static Voucher Expiring(const std::string& id, double seconds, int32_t value = 500)
    {
        return {id, DateTime::LocalNow() + TimeSpan::FromSeconds(seconds), value};
    }
    static std::string Ids(const VouchersGroup& group)
    {
        std::string ids;
        for (const auto& voucher : group.m_vouchers)
            ids += voucher.m_id;
        return ids;
    }

    VouchersGroup group;
};

TEST_F(VouchersGroupTest, KeepsVouchersOfOneWorthByExpiry)
{
    // An empty group gives the present as its earliest expiry.
    EXPECT_EQ(group.EarliestExpireTime(), DateTime::LocalNow());
    for (const auto& [id, seconds] : {std::pair("c", 30), {"a", 10}, {"b", 20}})
        group.AddVoucher(Expiring(id, seconds));
    EXPECT_EQ(Ids(group), "abc");
    EXPECT_EQ(group.m_vouchersValue, 500);
    EXPECT_EQ(group.EarliestExpireTime(), Expiring("", 10).m_expireTime);

    // The first voucher set the value to 500. The refusal comes before any change, or "d" with its
    // 5 seconds would stand in front.
    EXPECT_EQ(ErrorText([&] { group.AddVoucher(Expiring("d", 5, 100)); }),
              "Cannot add voucher with value 100 to list with value 500");
    EXPECT_EQ(Ids(group), "abc");
}

TEST_F(VouchersGroupTest, DropsWhatExpiresNow)
{
    // One second past, exactly now, and one second ahead: the voucher that expires at this moment
    // goes too.
    for (const auto& [id, seconds] : {std::pair("a", -1), {"b", 0}, {"c", 1}})
        group.AddVoucher(Expiring(id, seconds));
    group.RemoveExpiredVouchers();
    EXPECT_EQ(Ids(group), "c");
}

TEST_F(VouchersGroupTest, TellsItsListenersButNotThoseOfItsCopies)
{
    engine::Owner listener;
    int updates = 0;
    group.OnVoucherUpdate.Add(&listener, [&] { ++updates; });

    group.AddVoucher(Expiring("a", 10));
    EXPECT_EQ(updates, 1);
    // The copy gets "b" and is gone at the end of the line. The group neither has "b" nor raises
    // its event, and a removal that finds nothing raises none either.
    VouchersGroup(group).AddVoucher(Expiring("b", 10));
    EXPECT_FALSE(group.RemoveVoucherById("b"));
    EXPECT_EQ(updates, 1);
    EXPECT_EQ(group.RemoveVoucherById("a")->m_id, "a");
    EXPECT_EQ(updates, 2);
}
