/*
 * Offers a reward for watching a video and rests the zone's banner after a click. For a single
 * image, a label built from a template replaces the image and names the first reward that it knows
 * how to show. A click stores an end time for the zone's id before the action runs. Later
 * injections read the stored list and leave out the offer while the zone's pause lasts.
 */
#include "cardGames/marketing/banners/RVBannerInjector.h"

#include "cardGames/marketing/banners/IMSBannerViewV2.h"
#include "cardGames/platform/ads/AppLovinAdController.h"
#include "common/base/Log.h"
#include "common/base/LowerCase.h"
#include "common/goods/GoodsText.h"
#include "common/models/ModelParser.h"
#include "common/services/LocalDataController.h"
#include "common/services/StateController.h"

namespace cardGames {

REGISTER_COMPONENT(RVBannerView, m_textAmount, m_textRewardType, m_image, m_sprites)

namespace {

using engine::data::Preferences;

constexpr auto coolDownKey = "RVBannerCoolDown"; // of the stored list, and of the setting for its length
constexpr int defaultCoolDown = 300;

// Returns the stored entries that have not run out.
Json LoadCoolDowns()
{
    // The list is declared outside the try block, so entries gathered before an unreadable one are
    // kept. If the whole text can't be parsed, the result is empty and no zone is paused.
    Json running = Json::Array();
    try {
        for (const Json& entry : Json::Parse(StateController::Instance()->TextOfPlayer(coolDownKey, "[]")))
            if (entry["expireTime"].Long() >= Clock::UnixSeconds())
                running.Add(entry);
    } catch (const Error& error) {
        LogError(std::string("The stored pauses between videos can't be read: ") + error.what());
    }
    return running;
}

}

// The order of the types in the loop is their priority: goods with both PassCrowns and Packs show
// PassCrowns. Only the first entry of the chosen type is shown, and goods without any of these
// types hide the label.
void RVBannerView::Set(const IMSGoodsList& goods)
{
    using enum GoodsListType;
    const auto counts = goods.GetGoodsTypeList();
    for (const GoodsListType type : {MonopolyRolls, PassCrowns, BingoItems, Picker, Packs}) {
        const auto isPresent = [type](const auto& kind) { return kind.first == type && kind.second > 0; };
        if (std::ranges::any_of(counts, isPresent))
            return ShowEntry(goods.Entry(type, 0), type);
    }
    Object()->SetActive(false);
}

void RVBannerView::ShowEntry(const IMSGoodsList& entry, GoodsListType type)
{
    m_textAmount->SetText(Format("{0} free", entry.GetAmount()));
    // The name arrives through a callback, and the type's general name stands in if no text is
    // found.
    GoodsText::Find(entry, type, this, [this, type](const std::optional<GoodsText>& text) {
        m_textRewardType->SetText(LowerCase(text ? text->name : IMSGoodsList::GetGoodName(type)));
    });
    // A type without a sprite leaves the image as it is.
    if (const auto sprite = m_sprites.find(engine::NameOf(type)); sprite != m_sprites.end())
        m_image->SetSprite(sprite->second);
    Object()->SetActive(true);
}

// Only looks up whether the zone is paused. The pause itself begins in OnClick.
bool RVBannerInjector::HandleCoolDown(const IMSInteractionZone& iZone)
{
    return std::ranges::any_of(LoadCoolDowns(),
                               [&](const Json& entry) { return entry["iZoneId"].Text() == iZone.id; });
}

void RVBannerInjector::InjectGraphics(IMSBannerViewV2& bannerView, const Ref<SceneObject>& bannerImage,
                                      const ZonePointer& iZone)
{
    // The image is hidden before the checks, so during a pause, or when ads may not be shown,
    // neither image nor label appears.
    if (bannerImage)
        bannerImage->SetActive(false);
    if (HandleCoolDown(*iZone) || !AppLovinAdController::MayShowAds())
        return;
    m_label = Template::Make("marketing/banners/RVBanner", bannerView.Object());
    if (iZone->location == "A1")
        m_label->SetLocalPosition({-164.2F, 15.5F, 0});
    // The label takes the image's place as the node to click. This call must precede Content(),
    // which reads the m_iZone that it sets.
    IMSBannerInjector::InjectGraphics(bannerView, m_label, iZone);
    m_label->Get<RVBannerView>()->Set(
        *ModelParser::ParseGoodsList(Content().empty() ? Json() : Content().front()["gLt"]));
}

void RVBannerInjector::Inject(IMSBannerViewV2& bannerView, const Ref<SceneObject>& loadedAsset,
                              const ZonePointer& iZone)
{
    // During a pause the bundle is neither filled nor wired for clicks.
    if (!HandleCoolDown(*iZone))
        IMSBannerInjector::Inject(bannerView, loadedAsset, iZone);
}

void RVBannerInjector::OnClick(int index)
{
    // With the default of 300 seconds, a click at second 1000 stores 1300. The zone still rests at
    // 1300 and is free again at 1301.
    const int64_t end =
        Clock::UnixSeconds() + LocalDataController::Instance()->GetSettingAsInt(coolDownKey, defaultCoolDown);
    const Json entry = Json::Object({{"iZoneId", m_iZone->id}, {"expireTime", end}});
    // Loading drops the entries that have run out, so the stored list does not keep them. It is
    // written before the action runs, so a banner that is rebuilt by the action already finds the
    // pause.
    StateController::Instance()->SetOfPlayer(coolDownKey, LoadCoolDowns().Add(entry).Write());
    Preferences::Instance().Save();
    IMSBannerInjector::OnClick(index);
}

}
