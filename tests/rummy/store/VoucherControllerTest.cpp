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
    ~VoucherControllerTest() override { console.clear(); }

    static VouchersGroup Group(std::string id, int value, double seconds = 1e6, bool specialOnly = false)
    {
        VouchersGroup group;
        group.AddVoucher({std::move(id), DateTime::LocalNow() + TimeSpan::FromSeconds(seconds), value});
        const auto filter = std::make_shared<RummyTableFilterData>();
        filter->m_specialOnly = specialOnly;
        group.m_tableFilterData = filter;
        return group;
    }
    std::string Owned() const
    {
        std::string text;
        for (const auto& group : models->m_vouchers) {
            for (const Voucher& voucher : group->m_vouchers)
                text += voucher.m_id;
            text += '|';
        }
        return text;
    }

    Ref<RummyModelManager> models = SceneObject::Make("Models")->Add<RummyModelManager>();
    Ref<RummyVoucherController> vouchers = SceneObject::Make("Vouchers")->Add<RummyVoucherController>();
};

}

TEST_F(VoucherControllerTest, MergesLikeGroupsAndSpendsById)
{
    vouchers->NewVouchersReceived({Group("x", 100)}, false);
    vouchers->NewVouchersReceived({Group("a", 500), Group("b", 500, 1e6, true), Group("500", 500, 2e6)},
                                  true);
    EXPECT_EQ(Owned(), "a500|b|");
    vouchers->UseVoucher("b", 500);
    vouchers->UseVoucher("unknown", 100);
    EXPECT_EQ(Owned(), "a500||");
    vouchers->UseVoucher("unknown", 500);
    EXPECT_EQ(Owned(), "a||") << "an unknown id falls back to the buy-in";
}

TEST_F(VoucherControllerTest, ASpecialOnlyGroupHidesALaterOrdinaryOne)
{
    vouchers->NewVouchersReceived({Group("a", 250), Group("b", 500, 1e6, true), Group("c", 500)}, false);
    RummySitAndGoMatch match;
    match.m_buy_in = 500;
    EXPECT_FALSE(vouchers->GetVouchersByRummyMatch(match));
    match.is_special = true;
    EXPECT_EQ(vouchers->GetVouchersByRummyMatch(match), models->m_vouchers[1]);
    match.is_special = false;
    vouchers->UseVoucher("b", 500);
    EXPECT_EQ(vouchers->GetVouchersByRummyMatch(match), models->m_vouchers[2]);
}

TEST_F(VoucherControllerTest, VouchersExpireOneAfterAnotherAndTheirViewHides)
{
    vouchers->NewVouchersReceived({Group("a", 500, 5), Group("b", 250, 9)}, false);
    const auto view = Template::Make<VoucherView>("store/Voucher");
    view->SetData(models->m_vouchers[0]);
    world.Run(2.1);
    EXPECT_TRUE(view->Need<ui::Label>("Timer/Text")->Text().starts_with("00:00:0"));
    EXPECT_EQ(Owned(), "a|b|");
    world.Run(4);
    EXPECT_EQ(Owned(), "|b|");
    EXPECT_FALSE(view->Object()->IsActive());
    world.Run(4.5);
    EXPECT_EQ(Owned(), "||");
}
