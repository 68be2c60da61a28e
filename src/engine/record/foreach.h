// ZEL_FOR_EACH(macro, a, b, …) is macro(a), macro(b), … for up to some 700 arguments.
#pragma once

#define ZEL_JOIN(a, b) ZEL_JOIN_(a, b)
#define ZEL_JOIN_(a, b) a##b

// 1 when x is written in parentheses, else 0.
#define ZEL_IS_PAREN(x) ZEL_SECOND(ZEL_PAREN_PROBE x, 0, 0)
#define ZEL_PAREN_PROBE(...) ~, 1
#define ZEL_SECOND(...) ZEL_SECOND_(__VA_ARGS__)
#define ZEL_SECOND_(a, b, ...) b

#define ZEL_FOR_EACH(macro, ...) __VA_OPT__(ZEL_RESCAN(ZEL_EACH_1(macro, __VA_ARGS__)))

// Eight arguments a step, so that long lists need few rescans.
#define ZEL_EACH_1(m, x, ...) m(x) __VA_OPT__(, ZEL_EACH_2(m, __VA_ARGS__))
#define ZEL_EACH_2(m, x, ...) m(x) __VA_OPT__(, ZEL_EACH_3(m, __VA_ARGS__))
#define ZEL_EACH_3(m, x, ...) m(x) __VA_OPT__(, ZEL_EACH_4(m, __VA_ARGS__))
#define ZEL_EACH_4(m, x, ...) m(x) __VA_OPT__(, ZEL_EACH_5(m, __VA_ARGS__))
#define ZEL_EACH_5(m, x, ...) m(x) __VA_OPT__(, ZEL_EACH_6(m, __VA_ARGS__))
#define ZEL_EACH_6(m, x, ...) m(x) __VA_OPT__(, ZEL_EACH_7(m, __VA_ARGS__))
#define ZEL_EACH_7(m, x, ...) m(x) __VA_OPT__(, ZEL_EACH_8(m, __VA_ARGS__))
#define ZEL_EACH_8(m, x, ...) m(x) __VA_OPT__(, ZEL_EACH_AGAIN ZEL_PARENS(m, __VA_ARGS__))
#define ZEL_EACH_AGAIN() ZEL_EACH_1
#define ZEL_PARENS ()

#define ZEL_RESCAN(...) ZEL_RESCAN_4(ZEL_RESCAN_4(ZEL_RESCAN_4(ZEL_RESCAN_4(__VA_ARGS__))))
#define ZEL_RESCAN_4(...) ZEL_RESCAN_3(ZEL_RESCAN_3(ZEL_RESCAN_3(ZEL_RESCAN_3(__VA_ARGS__))))
#define ZEL_RESCAN_3(...) ZEL_RESCAN_2(ZEL_RESCAN_2(ZEL_RESCAN_2(ZEL_RESCAN_2(__VA_ARGS__))))
#define ZEL_RESCAN_2(...) __VA_ARGS__
