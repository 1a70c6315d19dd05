#pragma once

#include "cardGames/marketing/banners/IMSBannerInjector.h"
#include "common/goods/IMSGoodsList.h"

namespace cardGames {

// Shows the reward of a video: its amount, name and icon.
class RVBannerView final : public Component {
    COMPONENT(RVBannerView)

public:
    // Shows the first of the features' goods in the list, and hides itself if there is none.
    void Set(const IMSGoodsList& goods);

private:
    void ShowEntry(const IMSGoodsList& entry, GoodsListType type);

    Ref<ui::LabelBase> m_textAmount;
    Ref<ui::LabelBase> m_textRewardType;
    Ref<ui::Image> m_image;
    std::map<std::string, SpritePointer> m_sprites; // by the name of the goods' type
};

// The banner of a rewarded video. After a click its zone stays empty for a while, also across restarts.
class RVBannerInjector final : public IMSBannerInjector {
public:
    void InjectGraphics(IMSBannerViewV2& bannerView, const Ref<SceneObject>& bannerImage,
                        const ZonePointer& iZone) override;
    void Inject(IMSBannerViewV2& bannerView, const Ref<SceneObject>& loadedAsset,
                const ZonePointer& iZone) override;
    void OnBannerDestroy() override { engine::Destroy(m_label); }

    static bool HandleCoolDown(const IMSInteractionZone& iZone); // returns true while it cools down

private:
    void BannerInject() override {}
    void OnClick(int index) override;

    Ref<SceneObject> m_label;
};

}
