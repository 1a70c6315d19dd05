/*
 * Creates the shared commander at the first Initialize and hands it out through Instance. Later
 * calls leave a note on the console and change nothing, so the adapter of the first caller stays
 * in use.
 */
#include "dormant/features/framework/host/TollgroveBgFeatureCommander.h"

#include "engine/core/Console.h"
#include "engine/scene/PerRun.h"

namespace features::framework {

namespace {

engine::PerRun<std::shared_ptr<TollgroveBgFeatureCommander>> commander;

}

void TollgroveBgFeatureCommander::Initialize(const Ref<ICommsGameAdapter>& comms)
{
    if (*commander) {
        engine::console::Note("TollgroveBgFeatureCommander already exists. Not initializing a second time.");
        return;
    }
    *commander = std::make_shared<TollgroveBgFeatureCommander>();
    (*commander)->m_comms = comms;
}

std::shared_ptr<TollgroveBgFeatureCommander> TollgroveBgFeatureCommander::Instance()
{
    return *commander;
}

}
