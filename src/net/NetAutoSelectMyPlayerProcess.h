#pragma once
#include "net/NetProcess.h"

// Whoever comes back to a room that he was thrown out of gets his character again, at the place that the host names.
class NetAutoSelectMyPlayerProcess : public NetProcessOf<NetAutoSelectMyPlayerProcess> {
public:
    void SetAutoSelectMyPlayer(const std::string& prefab);
    bool WillAutoSelect() const { return !cachePrefab.empty(); }
    void PlaceMyPlayerAtPosition(Vector3 pos);
    void Update() override;

private:
    void AskForPosition();
    void CreateMyPlayer(int sceneId);

    std::string cachePrefab;  // empty when there is nothing to do
    std::optional<Vector3> cachePos;
    std::optional<double> RequestingPos;  // when the host was asked
};
