#pragma once

#include <string>

/// The lines to the two servers, and what is said first on each: who the player is. They belong to the session, since
/// the game's line has to introduce the player again after every break.

/// `token` is the web service's. The login server answers with JxMsgLoginSC.
void NtfConnectLoginServer(const std::string& host, int port, const std::string& token);
/// Answered by JxMsgLgnBlockSC.
void NtfConnectGameServer(const std::string& host, int port);
