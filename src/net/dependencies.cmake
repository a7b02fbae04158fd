find_package(OpenSSL REQUIRED)
find_package(Threads REQUIRED)
target_link_libraries(client_net PRIVATE OpenSSL::SSL Threads::Threads)
