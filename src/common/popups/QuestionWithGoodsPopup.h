#pragma once

#include "common/goods/GoodsListPanelsView.h"
#include "common/popups/AnsweredPopup.h"

#include <optional>
#include <string>

namespace common {

// Asks whether the player stays for some goods that they can still get. They lose nothing by leaving, so the
// back key means no.
class QuestionWithGoodsPopup final : public AnsweredPopup {
    COMPONENT(QuestionWithGoodsPopup)

public:
    void SetGoods(const GoodsPointer& goodsList, const std::optional<std::string>& title,
                  const std::string& questionText, const std::string& yesText, const std::string& noText);
    void OnYes() { Answer(yesAction); }
    void OnNo() { Answer(noAction); }
    void OnBack() override { OnNo(); }

    Action yesAction;
    Action noAction;

private:
    Ref<SceneObject> m_title;
    Ref<ui::LabelBase> m_titleText;
    Ref<ui::LabelBase> m_questionWithGoodsText;
    Ref<ui::LabelBase> m_yesText;
    Ref<ui::LabelBase> m_noText;
    Ref<GoodsListPanelsView> m_goodsListPanelsView;
    float m_yLocation = 0; // of the question without goods
    float m_heightGoodsLocation = 665;
    float m_heightNoGoodsLocation = 665;
};

}
