/*
 * Gives the relay transport the server's address from NetSetting when the component is created.
 */
#include "net/TransportPicker.h"

#include "engine/session/RelayTransport.h"
#include "net/NetSetting.h"

CLASS(TransportPicker, Component, m_IpHostTransport, m_VantorRelayTransport);

void TransportPicker::WhenCreated() {
    if (auto* relay = As<RelayTransport>(m_VantorRelayTransport.Get())) relay->Address = NetSetting::Server();
}
