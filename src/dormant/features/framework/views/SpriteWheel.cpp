/*
 * Puts plain sprites on a wheel whose spin is run by the FeatureWheel on the same object. Init
 * shows the sprites with a start button, and InitWithSpinStart shows them and spins to the won
 * index. When the spin ends the images are switched off. FeatureWheelTester starts spins with
 * sample prizes, either through the FeatureWheel directly or through SpriteWheel.
 */
#include "dormant/features/framework/views/SpriteWheel.h"

#include "dormant/features/framework/util/TollgroveTestGoods.h"

namespace features::framework {

REGISTER_COMPONENT(SpriteWheel, m_images, m_startButton)
REGISTER_COMPONENT(FeatureWheelTester, m_isDoubled, m_sprites, TestInitWithSpin, InitWithSprites)

namespace {

// The testers' index points into this list, so it runs from 0 to 5. The list must not be empty, as
// the clamps below need an upper bound of at least 0.
const TollgroveTestGoods testPrizes[] = {TollgroveTestGoods::Coins(1),   TollgroveTestGoods::Gems(20),
                                         TollgroveTestGoods::Picker(3),  TollgroveTestGoods::MonopolyRolls(4),
                                         TollgroveTestGoods::Pack(1, 5), TollgroveTestGoods::Coins(6)};

}

void SpriteWheel::Init(std::vector<SpritePointer> sprites, std::function<void()> onClick)
{
    PopulateSprites(sprites);
    m_startButton->Object()->SetActive(true);
    m_startButton->OnClick.Assign(this, [this, onClick = std::move(onClick)] {
        // The button goes before the action runs, so each Init allows one click; the next Init
        // shows it again.
        m_startButton->Object()->SetActive(false);
        onClick();
    });
}

Task<> SpriteWheel::InitWithSpinStart(Ref<TollgroveBaseFeature> baseFeature, bool isDoubled,
                                      std::vector<SpritePointer> sprites, int wonIndex,
                                      TollgroveGoodsList wonGoods)
{
    PopulateSprites(sprites);
    const auto wheel = Get<FeatureWheel>();
    // Added before the spin starts, so that its end can't be missed.
    wheel->OnSpinEnd.Add(this, &SpriteWheel::DisableImages); // The won goods follow.
    // The prize lists stay empty because the sprites already show the prizes; the won goods are
    // still passed on.
    co_await wheel->InitWithSpinStart(baseFeature, isDoubled, {}, wonIndex, wonGoods);
}

void SpriteWheel::PopulateSprites(const std::vector<SpritePointer>& sprites)
{
    // The shorter list sets the limit: surplus sprites are ignored, and surplus images stay as
    // they were.
    for (size_t i = 0; i < std::min(sprites.size(), m_images.size()); ++i) {
        m_images[i]->SetSprite(sprites[i]);
        // Undoes DisableImages, which switched the images off after an earlier spin.
        m_images[i]->SetEnabled(true);
    }
}

void SpriteWheel::DisableImages()
{
    for (const auto& image : m_images)
        image->SetEnabled(false);
}

void FeatureWheelTester::TestInitWithSpin(int index)
{
    const auto prizes = TollgroveTestGoods::CreateGoodsListFromTestGoodsList(testPrizes);
    // Any number is accepted: -1 becomes 0, and 9 becomes 5.
    index = std::clamp(index, 0, int(prizes.size()) - 1);
    Get<FeatureWheel>()->InitWithSpinStart(m_baseFeature, m_isDoubled, prizes, index, prizes[size_t(index)]);
}

void FeatureWheelTester::InitWithSprites(int index)
{
    const auto prizes = TollgroveTestGoods::CreateGoodsListFromTestGoodsList(testPrizes);
    index = std::clamp(index, 0, int(prizes.size()) - 1);
    // The index selects both the place on the wheel and the won goods, so m_sprites should follow
    // the order of testPrizes.
    Get<SpriteWheel>()->InitWithSpinStart(m_baseFeature, m_isDoubled, m_sprites, index,
                                          prizes[size_t(index)]);
}

}
