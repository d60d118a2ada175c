#pragma once
#include "engine/Core.h"

class Texture;

// Shows a short film without end on the picture beside it, also while the game is paused. A film is one texture that
// holds its frames in rows.
class FilmPlayer : public Component {
public:
    Ref<Texture> film;
    int columns = 6;
    int rows = 4;
    float framesPerSecond = 10;
    bool isPlaying = true;

    // From the beginning.
    void Play(Texture* newFilm);
    void SetIsPlaying(bool value) { isPlaying = value; }
    void WhenCreated() override { Play(film); }
    void EachFrame() override;

private:
    void ShowFrame(int number);

    float m_time = 0;
};
