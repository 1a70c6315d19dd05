/*
 * Fills a yes-or-no question about goods and fits the layout to what it is given: a missing title
 * and an empty list each move the question, and the list also decides the popup's height.
 */
#include "common/popups/QuestionWithGoodsPopup.h"

#include "common/base/ViewUtils.h"
#include "common/goods/IMSGoodsList.h"
#include "engine/scene/Members.h"
#include "engine/ui/LabelBase.h"

namespace common {

REGISTER_COMPONENT(QuestionWithGoodsPopup, m_title, m_titleText, m_questionWithGoodsText, m_yesText, m_noText,
                   m_goodsListPanelsView, m_yLocation, m_heightGoodsLocation, m_heightNoGoodsLocation, OnYes,
                   OnNo)

void QuestionWithGoodsPopup::SetGoods(const GoodsPointer& goodsList, const std::optional<std::string>& title,
                                      const std::string& questionText, const std::string& yesText,
                                      const std::string& noText)
{
    SceneObject& question = *m_questionWithGoodsText->Object();
    if (title) {
        m_titleText->SetText(*title);
    } else {
        m_titleText->Object()->SetActive(false);
        m_title->SetActive(false);
        RectTransformExtensions::SetTop(question, 60);
    }
    // The view of the goods is optional, but goodsList is needed either way, because its goods are
    // counted below.
    if (m_goodsListPanelsView)
        m_goodsListPanelsView->SetData(goodsList, true, false, false);
    const bool hasGoods = goodsList->CountOfGoods() > 0;
    // This runs after SetTop, so without goods m_yLocation has the last word on the vertical
    // position, with or without a title.
    if (!hasGoods)
        question.SetAnchoredPosition({question.AnchoredPosition().x, m_yLocation});
    SetHeight(hasGoods ? m_heightGoodsLocation : m_heightNoGoodsLocation);
    m_questionWithGoodsText->SetText(questionText);
    m_yesText->SetText(yesText);
    m_noText->SetText(noText);
}

}
