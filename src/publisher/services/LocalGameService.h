#pragma once
// Stands for the publisher's game service where its library is not beside the program: everybody who has an account can sign
// in, and each account's cloud copy is a file on this device. It sends no notices.

namespace Talvo::LocalGameService {

void StandIn();

}  // namespace Talvo::LocalGameService
