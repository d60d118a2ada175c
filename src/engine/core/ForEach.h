/*
 * Calls a macro for each name in a list without recursion, which the preprocessor doesn't allow:
 * every new scan of the text handles one more name.
 */
#pragma once

// FOR_EACH(MACRO, Context, a, b, c) is MACRO(Context, a) MACRO(Context, b) MACRO(Context, c), for up to 340 names.
#define FOR_EACH(macro, context, ...) __VA_OPT__(FOR_EACH_RESCAN(FOR_EACH_NEXT(macro, context, __VA_ARGS__)))
// FOR_EACH_AGAIN is parted from its parentheses, so this scan leaves it alone and the next one
// turns it into FOR_EACH_NEXT for the remaining names.
#define FOR_EACH_NEXT(macro, context, first, ...) \
    macro(context, first) __VA_OPT__(FOR_EACH_AGAIN FOR_EACH_PARENTHESES(macro, context, __VA_ARGS__))
#define FOR_EACH_PARENTHESES ()
#define FOR_EACH_AGAIN() FOR_EACH_NEXT
#define FOR_EACH_RESCAN(...) \
    FOR_EACH_RESCAN4(FOR_EACH_RESCAN4(FOR_EACH_RESCAN4(FOR_EACH_RESCAN4(__VA_ARGS__))))
#define FOR_EACH_RESCAN4(...) \
    FOR_EACH_RESCAN3(FOR_EACH_RESCAN3(FOR_EACH_RESCAN3(FOR_EACH_RESCAN3(__VA_ARGS__))))
#define FOR_EACH_RESCAN3(...) \
    FOR_EACH_RESCAN2(FOR_EACH_RESCAN2(FOR_EACH_RESCAN2(FOR_EACH_RESCAN2(__VA_ARGS__))))
#define FOR_EACH_RESCAN2(...) \
    FOR_EACH_RESCAN1(FOR_EACH_RESCAN1(FOR_EACH_RESCAN1(FOR_EACH_RESCAN1(__VA_ARGS__))))
#define FOR_EACH_RESCAN1(...) __VA_ARGS__
