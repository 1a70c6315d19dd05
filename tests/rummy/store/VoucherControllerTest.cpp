/*
 * Exercises the voucher controller on the groups held by the model manager: receiving, merging,
 * spending, finding the group for a match, and expiry. Received groups are merged by value and by
 * whether they are for special matches only. A group that runs empty stays in the list, so the
 * positions of the others do not change.
 */
#include "engine/ui/UiTest.h"

#include "common/store/VoucherView.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/models/RummySitAndGoMatch.h"
#include "rummy/models/RummyTableFilterData.h"
#include "rummy/store/RummyVoucherController.h"

using namespace rummy;

namespace {

class VoucherControllerTest : public UiTest {
protected:
    ~VoucherControllerTest() override { m_console.clear(); }

    // Makes a group of one voucher. The default of a million seconds, more than eleven days, keeps
    // expiry out of tests that are not about it.
    static VouchersGroup Group(std::string id, int value, double seconds = 1e6, bool specialOnly = false)
    {
        VouchersGroup group;
        group.AddVoucher({std::move(id), DateTime::LocalNow() + TimeSpan::FromSeconds(seconds), value});
        const auto filter = std::make_shared<RummyTableFilterData>();
        filter->specialOnly = specialOnly;
        group.tableFilterData = filter;
        return group;
    }
    // Writes the ids of each group one after another and closes the group with a bar, so an
    // emptied group still shows as a lone bar.
    std::string Owned() const
    {
        std::string text;
        for (const auto& group : m_models->vouchers) {
            for (const Voucher& voucher : group->vouchers)
                text += voucher.id;
            text += '|';
        }
        return text;
    }

    Ref<RummyModelManager> m_models = SceneObject::Make("Models")->Add<RummyModelManager>();
    Ref<RummyVoucherController> m_vouchers = SceneObject::Make("Vouchers")->Add<RummyVoucherController>();
};

}

TEST_F(VoucherControllerTest, MergesLikeGroupsAndSpendsById)
{
    m_vouchers->NewVouchersReceived({Group("x", 100)}, false);
    // True replaces what was there, so x is gone, while false adds to it. The vouchers a and 500
    // share a group despite their different expiry; b has the same value but is for special
    // matches only and stays apart.
    m_vouchers->NewVouchersReceived({Group("a", 500), Group("b", 500, 1e6, true), Group("500", 500, 2e6)},
                                    true);
    EXPECT_EQ(Owned(), "a500|b|");
    RummySitAndGoMatch match;
    match.buyIn = 100;
    // The id alone decides here: b is spent although the buy-in of 100 fits no group. An unknown
    // id with that buy-in spends nothing.
    m_vouchers->UseVoucher("b", match);
    m_vouchers->UseVoucher("unknown", match);
    EXPECT_EQ(Owned(), "a500||");
    match.buyIn = 500;
    // With a buy-in of 500, the voucher whose id reads "500" is spent and a remains.
    m_vouchers->UseVoucher("unknown", match);
    EXPECT_EQ(Owned(), "a||") << "an unknown id falls back to the buy-in";
    m_vouchers->NewVouchersReceived({Group("", 500)}, false);
    // Three attempts meet one voucher without an id. It pays once, and a, which has an id of its
    // own, is never taken in its place.
    for (const char* id : {"unknown", "", "spent before the login"})
        m_vouchers->UseVoucher(id, match);
    EXPECT_EQ(Owned(), "a||");
    EXPECT_EQ(m_models->vouchers[0]->Count(), 1) << "only the one without an id has paid";
}

TEST_F(VoucherControllerTest, ASpecialOnlyGroupHidesNoOrdinaryOne)
{
    m_vouchers->NewVouchersReceived({Group("a", 250), Group("b", 500, 1e6, true), Group("c", 500)}, false);
    RummySitAndGoMatch match;
    match.buyIn = 500;
    // Groups b and c both have the value 500, and b comes first, so a search by value alone would
    // stop at the wrong one.
    EXPECT_EQ(m_vouchers->GetVouchersByRummyMatch(match), m_models->vouchers[2]);
    match.isSpecial = true;
    EXPECT_EQ(m_vouchers->GetVouchersByRummyMatch(match), m_models->vouchers[1]);
}

TEST_F(VoucherControllerTest, VouchersExpireOneAfterAnotherAndTheirViewHides)
{
    // The vouchers end after 5 and 9 seconds. The checks fall at about 2.1, 6.1 and 10.6 seconds:
    // before both, between them and after both.
    m_vouchers->NewVouchersReceived({Group("a", 500, 5), Group("b", 250, 9)}, false);
    const auto view = Template::Make<VoucherView>("store/Voucher");
    view->SetData(m_models->vouchers[0]);
    m_world.Run(2.1);
    EXPECT_TRUE(view->Need<ui::Label>("Timer/Text")->Text().starts_with("00:00:0"));
    EXPECT_EQ(Owned(), "a|b|");
    m_world.Run(4);
    EXPECT_EQ(Owned(), "|b|");
    EXPECT_FALSE(view->Object()->IsActive());
    m_world.Run(4.5);
    EXPECT_EQ(Owned(), "||");
}
