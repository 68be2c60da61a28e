#pragma once

namespace zel {

class SysNet;
class WWWClient;

enum class Trouble { Fail, Timeout, Refused };

// Tells the game server and the crash reports what went wrong with a request; what can't be told is left out. Requests
// that nobody waits for are told by their first action.
void ReportRequest(SysNet& net, const WWWClient& client, Trouble trouble, bool unattended);

}  // namespace zel
