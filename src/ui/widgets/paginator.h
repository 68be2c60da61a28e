// Page numbers with arrows, counted from 1.
#pragma once

#include "engine/base/checked.h"
#include "engine/widget/label.h"

namespace zel {

class CmnUIPaginatorSimple : public Component {
    COMPONENT(CmnUIPaginatorSimple, Component)
    Ref<Label> Label_PageNum;

    void Setup(int pages);
    int SetPage(int page);  // kept within the pages; tells the callback when it is another one
    int PrevPage() { return SetPage(_current - 1); }
    int NextPage() { return SetPage(_current + 1); }
    void OnClickPrev() { turn(-1); }
    void OnClickNext() { turn(1); }
    void SetCallback(std::function<void(int)> func) { _callback = std::move(func); }
    int CurrentPage() const { return _current; }

  protected:
    void OnDestroy() override { _callback = nullptr; }
    void show();
    void turn(int way);

    int _current = 0, _pages = 0;
    std::function<void(int)> _callback;
};

// Cuts a list of its owner's into pages.
class CmnUIPaginator : public CmnUIPaginatorSimple {
    COMPONENT(CmnUIPaginator, CmnUIPaginatorSimple)
    int Count = 0;  // of the list when it was set up

    template <class T>
    void Setup(Ptr<List<T>> list, int limit) {
        _list = list;
        _limit = std::max(limit, 1);
        Count = list->Count();
        _pages = (Count + _limit - 1) / _limit;
        _current = _pages ? 1 : 0;
        show();
    }
    // The entries of this page that pass the filter; descending, the last ones come first.
    template <class T>
    List<T> GetList(bool asc = true, const std::function<bool(const T&)>& filter = {}, bool updage_paging = true) {
        const List<T> all = GetListFilter(filter);
        List<T> page;
        for (int i = std::max(_current - 1, 0) * _limit; i < std::min(_current * _limit, all.Count()); ++i)
            page.push_back(all[asc ? i : all.Count() - 1 - i]);
        if (updage_paging) {
            _pages = (all.Count() + _limit - 1) / _limit;
            show();
        }
        return page;
    }
    template <class T>
    Ptr<List<T>> GetListAll() const {
        return std::static_pointer_cast<List<T>>(_list);
    }
    template <class T>
    List<T> GetListFilter(const std::function<bool(const T&)>& filter) const {
        List<T> found;
        if (_list)
            for (const T& each : *GetListAll<T>())
                if (!filter || filter(each)) found.push_back(each);
        return found;
    }

  private:
    std::shared_ptr<void> _list;
    int _limit = 1;
};

}  // namespace zel
