// Stands before each source of a batch that is compiled at once, for which SOURCE is another word each time: names that
// are made of line numbers would meet.
#undef JOIN
#define JOIN(a, b) JOIN_IN(SOURCE, a, b)
#define JOIN_IN(source, a, b) JOIN_THREE(a, b, source)
#define JOIN_THREE(a, b, c) a##b##c
