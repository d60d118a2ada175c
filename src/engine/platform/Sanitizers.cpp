// How the tests' build looks for faults of memory. What is freed stays unusable while the next 16 MB are: with more,
// most of the time goes into new pages.
#if __has_feature(address_sanitizer)
extern "C" const char* __asan_default_options();
extern "C" const char* __asan_default_options() {
    return "quarantine_size_mb=16:malloc_context_size=10:print_suppressions=0";
}
// The driver that draws by software loses some of its own memory when the program ends.
extern "C" const char* __lsan_default_suppressions();
extern "C" const char* __lsan_default_suppressions() { return "leak:libgallium"; }
#endif
