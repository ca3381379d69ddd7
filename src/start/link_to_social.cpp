/*
 * Opens the page of the chosen social network and then signals which one it was.
 */
#include "start/link_to_social.hpp"

#include "runtime/scene/object.hpp"
#include "runtime/services/web_page.hpp"
#include "start/config.hpp"

namespace game {

REGISTER_COMPONENT(LinkToSocial)

namespace {

// Any number other than Vk, even one outside the enum, gives the Fb page.
std::string Address(int network) {
    return network == LinkToSocial::Vk ? Config::VkPage() : Config::FbPage();
}

} // namespace

void LinkToSocial::OnStart() {
    object->SetActive(!Address(network).empty());
}

void LinkToSocial::Open(Network network) {
    rt::OpenWebPage(Address(network));
    Opened(network);
}

} // namespace game
