// Makes what a template leaves open, so that every screen opens, shows its texts and can be pressed from the day its
// class exists: each unset reference of a component becomes a child of the right kind, each click operation that
// nothing calls yet a button, all in reading order.
#pragma once

namespace zel {

void InstallTemplateFinisher();

}  // namespace zel
