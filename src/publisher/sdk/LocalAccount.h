#pragma once
// Stands for the publisher's account library where it is not beside the program: the player gets an account of this device
// alone, and plays on. What needs the publisher (sharing, pages, friends, notices) is refused and says so.

namespace Talvo::LocalAccount {

void StandIn();

}  // namespace Talvo::LocalAccount
