/*
 * Samples the place of the first touch at intervals and logs the objects there, from the topmost
 * one up through its parents.
 */
#include "dormant/rummy/topicals/TopicalClicksLog.h"

#include "common/base/Log.h"
#include "common/services/LocalDataController.h"
#include "engine/ui/ElementList.h"
#include "engine/ui/Input.h"

namespace rummy {

REGISTER_COMPONENT(TopicalClicksLog)

Routine TopicalClicksLog::ListenToClicksDebug()
{
    if (!LocalDataController::Instance()->GetSettingAsBool("TopicalListenToClicks", false))
        co_return;
    // 120 samples, half a second apart, make the minute.
    for (int i = 0; i < 120; ++i) {
        co_await Seconds(0.5);
        std::string names;
        // With nothing under the pointer the line is still logged, without names.
        for (auto object = ui::TopmostAt(ui::Input::Instance()->FirstTouch()); object;
             object = object->Parent())
            names += "," + object->Name();
        Log("Topical clicks: under the pointer are" + names);
    }
}

}
