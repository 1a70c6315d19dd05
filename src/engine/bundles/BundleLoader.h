#pragma once

#include "engine/bundles/Bundle.h"
#include "engine/scene/Instance.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace engine::net {
class HttpCall;
}

namespace engine::content {

// The version under which a bundle is cached: 128 bits, derived from any text.
class BundleVersion {
public:
    explicit BundleVersion(std::string_view text);
    const std::string& ToText() const { return m_digits; } // 32 hexadecimal digits

private:
    std::string m_digits;
};

struct BundleAnswer {
    BundlePointer bundle{};
    std::string error{}; // set if there is no bundle
    bool stopped = false;
};

// A bundle load in progress.
class BundleLoad : public Owner {
public:
    bool IsDone() const { return m_download.expired(); }
    float Progress() const; // 0 to 1
    // Stops only this load. Other loads of the same bundle continue.
    void Stop();

private:
    friend class BundleLoader;
    struct Download;

    std::weak_ptr<Download> m_download; // owns this load
    std::function<void(BundleAnswer)> m_completion;
};

// Loads bundles from the network, from the disk cache, or from the shipped assets if the address is an asset
// path. Bundles are shared: loading one that is still in use returns the same object, and it is freed with
// the last pointer to it.
class BundleLoader : public Owner, public SingleInstance<BundleLoader> {
public:
    using Completion = std::function<void(BundleAnswer)>;

    BundleLoader() { ClaimInstance(); }

    // The completion runs once, in a later frame. Dropping the returned pointer does not stop the load.
    std::shared_ptr<BundleLoad> Load(const std::string& address, const BundleVersion& version,
                                     Completion completion);

    // The address's query string and port are ignored.
    static bool IsCached(std::string_view address, const BundleVersion& version);
    static void ForgetAllVersions(std::string_view address);

private:
    using Download = BundleLoad::Download;

    void Begin(const std::shared_ptr<Download>& download);
    void Fetch(const std::shared_ptr<Download>& download);
    void Open(Download& download, const std::string& archive);
    void Answer(Download& download, const BundleAnswer& answer);

    std::map<std::string, std::shared_ptr<Download>> m_downloads; // by their file in the cache
    std::map<std::string, std::weak_ptr<const Bundle>> m_loaded;
};

}
