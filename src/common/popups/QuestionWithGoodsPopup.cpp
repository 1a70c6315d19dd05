#include "common/popups/QuestionWithGoodsPopup.h"

#include "common/base/ViewUtils.h"
#include "common/goods/IMSGoodsList.h"
#include "engine/scene/Members.h"
#include "engine/ui/LabelBase.h"

namespace common {

REGISTER_COMPONENT(QuestionWithGoodsPopup)

void QuestionWithGoodsPopup::Describe(Members<QuestionWithGoodsPopup>& members)
{
    members.Field("m_title", &QuestionWithGoodsPopup::m_title)
        .Field("m_title_text", &QuestionWithGoodsPopup::m_title_text)
        .Field("m_question_with_goods_text", &QuestionWithGoodsPopup::m_question_with_goods_text)
        .Field("m_yes_text", &QuestionWithGoodsPopup::m_yes_text)
        .Field("m_no_text", &QuestionWithGoodsPopup::m_no_text)
        .Field("m_goodsListPanelsView", &QuestionWithGoodsPopup::m_goodsListPanelsView)
        .Field("m_yLocation", &QuestionWithGoodsPopup::m_yLocation)
        .Field("m_heightGoodsLocation", &QuestionWithGoodsPopup::m_heightGoodsLocation)
        .Field("m_heightNoGoodsLocation", &QuestionWithGoodsPopup::m_heightNoGoodsLocation)
        .Operation("YesButtonClicked", &QuestionWithGoodsPopup::YesButtonClicked)
        .Operation("NoButtonClicked", &QuestionWithGoodsPopup::NoButtonClicked);
}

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
