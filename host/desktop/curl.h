// libcurl as far as the web client needs it. It comes with thirty libraries, and most runs ask for nothing:
// loaded with the program, they would slow down every start and take 6 MB.
#pragma once
#include <curl/curl.h>
#include <dlfcn.h>

#include <stdexcept>
#include <string>

namespace host {

class Curl {
public:
    static const Curl& get() {  // loads it, for the rest of the run
        static const Curl curl;
        return curl;
    }

private:
    void* library_ = dlopen("libcurl.so.4", RTLD_NOW);

    Curl() { global_init(CURL_GLOBAL_DEFAULT); }

    template <class Function>
    Function* find(const char* name) const {
        void* found = library_ ? dlsym(library_, name) : nullptr;
        if (!found) throw std::runtime_error(std::string("no libcurl with ") + name);
        return reinterpret_cast<Function*>(found);
    }

public:
#define CURL_FUNCTION(name) \
    decltype(::curl_##name)* const name = find<decltype(::curl_##name)>("curl_" #name)
    CURL_FUNCTION(global_init);
    CURL_FUNCTION(free);
    CURL_FUNCTION(url);
    CURL_FUNCTION(url_cleanup);
    CURL_FUNCTION(url_set);
    CURL_FUNCTION(url_get);
    CURL_FUNCTION(slist_append);
    CURL_FUNCTION(slist_free_all);
    CURL_FUNCTION(easy_init);
    CURL_FUNCTION(easy_cleanup);
    CURL_FUNCTION(easy_escape);
    CURL_FUNCTION(easy_getinfo);
    CURL_FUNCTION(easy_setopt);
    CURL_FUNCTION(easy_strerror);
    CURL_FUNCTION(multi_init);
    CURL_FUNCTION(multi_cleanup);
    CURL_FUNCTION(multi_add_handle);
    CURL_FUNCTION(multi_remove_handle);
    CURL_FUNCTION(multi_perform);
    CURL_FUNCTION(multi_info_read);
    CURL_FUNCTION(multi_poll);
    CURL_FUNCTION(multi_wakeup);
#undef CURL_FUNCTION
};

}  // namespace host
