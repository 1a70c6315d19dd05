/*
 * Builds a fixed login reply, adds the given worlds to it and logs it, whatever the command is.
 * Only then does the command decide whether to throw, to call the delegate or to do nothing.
 */
#include "dormant/common/comm/DummyRestClient.h"

#include "common/base/Log.h"

namespace common {

void DummyRestClient::SendRequest(const std::string& command, const ResponseDelegate& respDelegate) const
{
    Json reply = Json::Parse(R"({"sts":"s","uRs":{"C":[],"T":[]},"iNw":1,"uSs":{"ap":0,"cw":0,"flg":"00000"},
                                 "cBe":9001,"lel":420,"nie":"Offline","dIa":696})");
    reply.Set("lDa", m_worldsData);
    LogToConsole(LogLevel::Log, "Response '" + command + "' received: " + reply.Write());
    if (command == "default")
        throw Error("there is no made-up answer to this command");
    if (command == "login" && respDelegate)
        respDelegate(true, reply);
}

}
