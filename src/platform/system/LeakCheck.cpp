#if defined(__SANITIZE_ADDRESS__)

// While the sanitizer tracks the thread-local blocks of libraries that are loaded late, it misreads one that begins
// 16 bytes into a page, and its leak check crashes at the end of a good run. The heap leads to these blocks anyway.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }

// Where there is a display and no session bus, SDL's search for one leaves a block behind inside D-Bus.
extern "C" const char* __lsan_default_suppressions() { return "leak:libdbus-1.so"; }
extern "C" const char* __lsan_default_options() { return "print_suppressions=0"; }

#endif
