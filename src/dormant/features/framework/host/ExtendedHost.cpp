/*
 * Supplies the fallbacks for operations that a host may leave out. Control goes straight from the
 * called method to ReportMissing, which logs the method's name, and then back with an empty result
 * or an ended task. A feature that calls one of them therefore gets no exception and has to cope
 * with the empty value.
 */
#include "dormant/features/framework/host/ExtendedHost.h"

#include "features/framework/util/TollgroveLogger.h"

namespace features::framework {

namespace {

void ReportMissing(std::string_view method)
{
    TollgroveLogger::ErrorFormat("The host has no {0}.", method);
}

}

ExtendedUserData IExtendedGeneralAdapter::GetExtendedUserData()
{
    ReportMissing("GetExtendedUserData");
    return {};
}

void IExtendedGeneralAdapter::HideLobby()
{
    ReportMissing("HideLobby");
}

void IExtendedGeneralAdapter::ShowLobby()
{
    ReportMissing("ShowLobby");
}

void IExtendedSoundsAdapter::PlaySound(const std::string&, bool)
{
    ReportMissing("PlaySound");
}

void IExtendedSoundsAdapter::StopSound(const std::string&)
{
    ReportMissing("StopSound");
}

std::vector<IMSInteractionZone> IExtendedIMSAdapter::GetBannersByLocation(const std::string&)
{
    ReportMissing("GetBannersByLocation");
    return {};
}

std::optional<IMSInteractionZone> IExtendedIMSAdapter::GetBannerByLocationAndIndex(const std::string&, int)
{
    ReportMissing("GetBannerByLocationAndIndex");
    return std::nullopt;
}

Task<> IExtendedIMSAdapter::BuyPackageOfZone(IMSInteractionZone, int)
{
    ReportMissing("BuyPackageOfZone");
    // The co_return makes this function a coroutine, so callers can await it like an override that
    // really waits.
    co_return;
}

Task<> IExtendedIMSAdapter::ClaimBonus(IMSInteractionZone, int)
{
    ReportMissing("ClaimBonus");
    co_return;
}

}
