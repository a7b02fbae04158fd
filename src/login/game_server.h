#pragma once

#include <cstdint>
#include <string>

/// The lines to the two servers, and what is said first on each: who the player is. They belong to the session, since
/// the game's line has to introduce the player again after every break.

/// `token` is the web service's. The login server answers with JxMsgLoginSC.
void NtfConnectLoginServer(const std::string& host, int port, const std::string& token);
/// Answered by JxMsgLgnBlockSC. What is no address only gets a word of refusal.
void NtfConnectGameServer(const std::string& host, int port);

bool is_server_address(const std::string& host, int64_t port);
