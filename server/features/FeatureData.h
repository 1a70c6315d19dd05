#pragma once

#include "engine/data/Json.h"

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace server {

using engine::data::Json;

// Decides by which data each feature runs. A season runs to its end by the data with which it has begun, its
// level included: what an update changes in server/data/ counts from the next season on. What players have
// won until then is settled by the earlier data (World::Open).
//
// The versions of the data are kept in a file beside the accounts. Which of them counts follows from the
// clock, so that a season goes on by its own data after a wrong date, too.
class FeatureData {
public:
    // Without a file, they end with the server. One that can't be read is ignored, and the present data
    // count then.
    explicit FeatureData(std::string file) : m_file(std::move(file)) {}
    void Load();
    void Save(); // if anything has changed

    // Returns the data by which the feature runs. Seasons reads "from" and "until" when they count.
    Json Of(const std::string& feature) const;

    // Takes the data of server/data/, and compares them with those that are kept. Returns whether they are
    // new.
    bool Read(const std::string& feature, const Json& data, int64_t now);
    // Notes the seasons that run now, because they have begun with the data in use.
    void NoteSeasons(const std::string& feature, int64_t now);

    // When the last season of the data in use is over, its players' records have to be brought to its end
    // before other data count. Returns whether that is so. In between, Of returns data without a further
    // season. The time is that from which the earliest match goes on, or else the present one.
    bool BeginChange(const std::string& feature, int64_t time);
    void EndChange(const std::string& feature, int64_t time);
    std::optional<int64_t> NextChange(const std::string& feature) const; // or nullopt if none is awaited

private:
    struct Version {
        int64_t from = 0;
        Json data{}; // or missing, if later data have no such seasons
    };
    // Most features have one, and the missions have several.
    struct Calendar {
        std::vector<Version> versions{}; // the oldest first
        size_t used = 0;
        bool isEnding = false;
        int64_t start = 0; // of the last season that has run by the used version
        int64_t end = 0;

        Json Data() const;
        size_t VersionAt(int64_t time) const;
        bool NoteSeason(int64_t now);
        bool HasNoted(int64_t now) const { return start <= now && now < end; }
        bool Read(const Json& data, int64_t now);
        void Use(size_t version);
    };

    std::string m_file;
    bool m_hasChanged = false;                                          // since the file was written
    std::map<std::string, Json> m_present;                              // as server/data/ has them
    std::map<std::string, std::map<std::string, Calendar>> m_calendars; // by feature and name
};

}
