#include "common/popups/QuestionWithGoodsPopup.h"

#include "common/base/ViewUtils.h"
#include "common/goods/IMSGoodsList.h"
#include "engine/scene/Members.h"
#include "engine/ui/LabelBase.h"

namespace common {

REGISTER_COMPONENT(QuestionWithGoodsPopup, m_title, m_title_text, m_question_with_goods_text, m_yes_text,
                   m_no_text, m_goodsListPanelsView, m_yLocation, m_heightGoodsLocation,
                   m_heightNoGoodsLocation, YesButtonClicked, NoButtonClicked)

void QuestionWithGoodsPopup::SetGoods(const GoodsPointer& goodsList, const std::optional<std::string>& title,
                                      const std::string& question_text, const std::string& yes_text,
                                      const std::string& no_text)
{
    SceneObject& question = *m_question_with_goods_text->Object();
    if (title) {
        m_title_text->SetText(*title);
    } else {
        m_title_text->Object()->SetActive(false);
        m_title->SetActive(false);
        RectTransformExtensions::SetTop(question, 60);
    }
    if (m_goodsListPanelsView)
        m_goodsListPanelsView->SetData(goodsList, true, false, false);
    const bool hasGoods = goodsList->CountOfGoods() > 0;
    if (!hasGoods)
        question.SetAnchoredPosition({question.AnchoredPosition().x, m_yLocation});
    SetHeight(hasGoods ? m_heightGoodsLocation : m_heightNoGoodsLocation);
    m_question_with_goods_text->SetText(question_text);
    m_yes_text->SetText(yes_text);
    m_no_text->SetText(no_text);
}

void QuestionWithGoodsPopup::OnBackButtonClicked()
{
    if (IsInFront())
        YesButtonClicked();
}

}
