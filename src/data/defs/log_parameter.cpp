/*
 * Registers the fields by which LogParameter is handled as a record.
 */
#include "data/defs/log_parameter.h"

namespace zel {

FIELDS(LogParameter, _param_name, _long_val, _string_val, _double_val, _type)

}  // namespace zel
