// Settings of the checks that the debug build carries.

// Graphics drivers leak, and D-Bus where nobody has started it. Their libraries stay loaded, so that a leak can be
// traced to them and passed over.
extern "C" int dlclose(void*) { return 0; }
extern "C" const char* __lsan_default_suppressions() { return "leak:_dri.so\nleak:libdbus-1.so\n"; }
extern "C" const char* __lsan_default_options() { return "print_suppressions=0"; }
// What is freed is watched for a while, not so long that each allocation touches new memory.
extern "C" const char* __asan_default_options() { return "quarantine_size_mb=32:malloc_context_size=12"; }
extern "C" const char* __ubsan_default_options() { return "print_stacktrace=1"; }
// Libraries that aren't built with the check for races lock in ways that it doesn't see.
extern "C" const char* __tsan_default_options() { return "halt_on_error=1:ignore_noninstrumented_modules=1"; }
