#pragma once

#include "cardGames/leftovers/Leftovers.h"
#include "cardGames/popups/RowsPopup.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/LabelBase.h"
#include "foundation/BalanceHold.h"

#include <map>

namespace cardGames {

// One feature with the goods that its last season has left.
class LeftoverRow final : public Component {
    COMPONENT(LeftoverRow)

public:
    void Init(const SpritePointer& image, const std::string& name, const IMSGoodsList& goods);

private:
    Ref<ui::Image> m_image;
    Ref<ui::LabelBase> m_name;
    Ref<ui::LabelBase> m_coins;
    Ref<SceneObject> m_goods;
};

// Tells what ended seasons have left, with a row for each feature. Its button claims everything, and the
// goods fly to where the player keeps them. Closing the popup does the same.
class LeftoversPopup final : public RowsPopup {
    COMPONENT(LeftoversPopup)

public:
    void Show(PopupManager* manager) override;
    void OnBack() override { Collect(); }
    void OnClose() override { Collect(); }
    void Collect();

private:
    void Fill();
    void OnClaimed(const std::optional<BalanceHold>& credited);

    Ref<ui::LabelBase> m_title;
    Ref<ui::LabelBase> m_text;
    TemplatePointer m_row;
    Ref<ui::Button> m_collectButton;
    // Of what has no description, by the server's name for it.
    std::map<std::string, SpritePointer> m_images;
    std::map<std::string, std::string> m_names;

    std::vector<Leftover> m_shown;
    std::vector<Ref<LeftoverRow>> m_filled;
};

}
