/*
 * Adds table offers to a quest popup and handles the choice of one. Each offer's button is wired
 * to its entry number. A click first leaves the quest's cloth with TableGraphicsLoader where that
 * applies, and then has marketing execute the entry's action.
 */
#include "rummy/quests/IMSQuestOpenTablePopup.h"

#include "common/marketing/IMSController.h"
#include "common/startup/BaseAsyncSceneLoader.h"
#include "rummy/marketing/OfferedTable.h"
#include "rummy/table/TableGraphicsLoader.h"

namespace rummy {

REGISTER_COMPONENT(IMSQuestOpenTablePopup)

void IMSQuestOpenTablePopup::InstantiatePrefab()
{
    QuestPopup::InstantiatePrefab();
    // Copied into the zone before the tables are filled. OnClick() reads the link from there, too.
    m_iZone->questTableGraphicLink = QuestData()->questDynamicTableGraphicLink;
    FillOfferedTables(m_prefabInstance, *m_iZone, LayoutVersion().value_or(0), true,
                      [this](const Ref<SceneObject>& button, int entry) {
                          WireButton(button, [this, entry] { OnClick(entry); });
                      });
}

void IMSQuestOpenTablePopup::OnClick(int entry)
{
    const bool hasTiles = m_iZone->templateId == IMSController::imsQuestOpenTableTemplate;
    if (!hasTiles && !m_iZone->questTableGraphicLink.empty()) {
        const auto graphics = TableGraphicsLoader::Instance();
        BaseAsyncSceneLoader::Instance()->isComingFromTheNewGameScenario = true; // which keeps the cloth
        graphics->overrideTableGraphic = m_iZone->questTableGraphicLink;
        // The overrides must be in place before ExecuteAction() acts on the entry. An entry
        // outside the content makes at() throw.
        graphics->overrideTableId = m_iZone->dynamicContent.content.at(size_t(entry))["tId"].Text();
    }
    IMSController::Instance()->ExecuteAction(m_iZone, entry);
}

}
