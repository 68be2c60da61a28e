/*
 * Turns a step record into hashed texts by writing it as JSON and reading it back.
 */
#include "net/messages/rewards.h"

#include "net/messages/request.h"
#include "net/records/sent.h"

namespace zel {

JsonReqGetAcvFin::JsonReqGetAcvFin(const EntityAcvData& step) {
    Texts texts;
    ReadJson(zel::ToJson(step), texts);
    Add("GetAcvFin", {"Games/getAcvFin", texts});
}

}  // namespace zel
