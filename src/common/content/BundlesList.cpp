/*
 * Merges two lists of bundles into one vector, searched by id. Shipped entries go in unchecked and
 * should come first, because Merge compares the server's versions with what is already there.
 */
#include "common/content/BundlesList.h"

#include "common/base/OrLeaveOut.h"
#include "engine/data/Numbers.h"

namespace common {

namespace {

BundleData Read(const Json& bundle, bool isShipped)
{
    return {.id = bundle["id"].Text(),
            .version = bundle["version"].Text(),
            .imageVersion = bundle["imageVersion"].Text(),
            .action = isShipped ? "add" : bundle["action"].Text(),
            .local = isShipped};
}

int VersionOf(const BundleData& bundle)
{
    if (const auto version = engine::data::ParseNumber<int>(bundle.version))
        return *version;
    throw Error("bundle " + bundle.id + " has version \"" + bundle.version + "\"");
}

}

void BundlesList::AddShipped(const Json& list)
{
    for (const Json& bundle : list)
        m_bundles.push_back(Read(bundle, true));
}

void BundlesList::Merge(const Json& list)
{
    for (const Json& item : list) {
        OrLeaveOut("bundle", [&] {
            BundleData bundle = Read(item, false);
            // The version is read before the search, so an entry without a numeric version is left
            // out even if its id is new. An equal version changes nothing: against a shipped 3, a
            // server's 3 keeps the shipped entry, and a 4 replaces it.
            const int version = VersionOf(bundle);
            const auto known = std::ranges::find(m_bundles, bundle.id, &BundleData::id);
            if (known == m_bundles.end())
                m_bundles.push_back(std::move(bundle));
            else if (VersionOf(*known) < version)
                *known = std::move(bundle);
        });
    }
}

const BundleData* BundlesList::Find(std::string_view id) const
{
    // The pointer leads into the vector, so a later AddShipped or Merge can make it invalid.
    const auto found = std::ranges::find(m_bundles, id, &BundleData::id);
    return found == m_bundles.end() ? nullptr : &*found;
}

}
