#pragma once

#include "engine/data/DateTime.h"
#include "engine/scene/Instance.h"
#include "engine/scene/Task.h"

#include <set>
#include <string>

namespace engine::device {

// The notifications that the device itself shows at a set time.
class Notifications : public Owner, public SingleInstance<Notifications> {
public:
    struct Channel {
        std::string id;
        std::string name;
        std::string description;
    };
    struct Notification {
        std::string title;
        std::string text;
        std::string smallIcon;
        std::string largeIcon;
        data::DateTime fireTime; // local
    };

    virtual void RegisterChannel(const Channel& channel) = 0;
    // Returns the id with which it can be cancelled.
    virtual int Send(const Notification& notification, const std::string& channelId) = 0;
    virtual void Cancel(int id) = 0;
    virtual void CancelAll() = 0;
    virtual bool HasPermission() const = 0;
    virtual void RequestPermission() = 0;

protected:
    Notifications() { ClaimInstance(); }
};

// The desktop stand-in. It writes to the report file what is scheduled, cancelled and due. No frames run in
// the background, so a notification that became due there is written after the return.
class LocalNotifications final : public Notifications {
public:
    void RegisterChannel(const Channel&) override {}
    int Send(const Notification& notification, const std::string& channelId) override;
    void Cancel(int id) override;
    void CancelAll() override;
    bool HasPermission() const override { return m_hasPermission; }
    void RequestPermission() override { m_hasPermission = true; }

private:
    Task<> Fire(int id, double delay);

    std::set<int> m_pending;
    int m_lastId = 0;
    bool m_hasPermission = false;
};

}
