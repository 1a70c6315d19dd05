#pragma once

#include "common/goods/GoodsListPanelsView.h"
#include "common/popups/AnsweredPopup.h"

#include <optional>
#include <string>

namespace common {

// Asks the player yes or no about some goods. The back key means yes, as for any question.
class QuestionWithGoodsPopup final : public AnsweredPopup {
    COMPONENT(QuestionWithGoodsPopup)

public:
    void SetGoods(const GoodsPointer& goodsList, const std::optional<std::string>& title,
                  const std::string& question_text, const std::string& yes_text, const std::string& no_text);
    void YesButtonClicked() { Answer(yes_action); }
    void NoButtonClicked() { Answer(no_action); }
    void OnBackButtonClicked() override;

    Action yes_action;
    Action no_action;

private:
    Ref<SceneObject> m_title;
    Ref<ui::LabelBase> m_title_text;
    Ref<ui::LabelBase> m_question_with_goods_text;
    Ref<ui::LabelBase> m_yes_text;
    Ref<ui::LabelBase> m_no_text;
    Ref<GoodsListPanelsView> m_goodsListPanelsView;
    float m_yLocation = 0; // of the question without goods
    float m_heightGoodsLocation = 665;
    float m_heightNoGoodsLocation = 665;
};

}
