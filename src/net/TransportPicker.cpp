#include "net/TransportPicker.h"

CLASS(TransportPicker, Component, m_IpHostTransport, m_VantorRelayTransport);
