#include "ui/common/ask.h"

#include "data/defs/enums/system.h"
#include "ui/common/root.h"

namespace zel {

Routine AskServer(Component& owner, std::function<SysNet::Client()> request, std::shared_ptr<Asked> asked) {
    const Ref<SysNet> net = Sys::Net();
    const Ref<CmnLoadingDialogController> indicator = Sys::CmnUI()->CmnLoadDialog();
    for (;;) {
        if (!asked->quiet) indicator->OpenLD(true);
        request()->Request();
        co_await Until([&] { return !net->IsBusy(); });
        if (!asked->quiet) indicator->CloseLD();
        if (net->IsSuccess() && (!asked->sound || asked->sound())) {
            asked->answered = true;
            co_return;
        }
        const APP_ERROR_CODE code = net->AppErrorCode();
        if (std::find(asked->accepted.begin(), asked->accepted.end(), code) != asked->accepted.end()) {
            asked->error = code;
            asked->answered = true;
            co_return;
        }
        if (asked->failsAtOnce) co_return;
        enum Choice { None, Retry, Cancel };
        const auto choice = std::make_shared<Choice>(None);
        std::function<void()> cancel;
        if (asked->mayCancel) cancel = [choice] { *choice = Cancel; };
        net->OpenRetryDialog([choice] { *choice = Retry; }, cancel);
        co_await Until([&] { return *choice != None; });
        if (*choice == Cancel) co_return;
    }
}

Routine HearNotices(Component&) {
    const auto is_told = std::make_shared<bool>(false);
    if (!Sys::DataStore()->CheckServerManage([is_told] { *is_told = true; })) co_return;
    const auto told = [is_told] { return *is_told; };
    co_await Until(told);
}

}  // namespace zel
