/*
 * Plays a film by moving the picture's UV rectangle over the texture, frame by frame. Play rewinds
 * the clock; EachFrame advances it in unscaled time, and stopping keeps the position.
 */
#include "app/FilmPlayer.h"

#include "engine/gfx/Texture.h"
#include "engine/widgets/RawImage.h"

CLASS(FilmPlayer, Component, film, columns, rows, framesPerSecond, isPlaying);

void FilmPlayer::Play(Texture* newFilm) {
    film = newFilm;
    m_time = 0;
    GetComponent<RawImage>()->SetTexture(film);
    ShowFrame(0);
}

void FilmPlayer::EachFrame() {
    if (!isPlaying) return;
    m_time += Time::UnscaledDeltaTime();
    // With 24 frames at 10 a second, 2.5 seconds give 25 % 24, frame 1.
    ShowFrame(static_cast<int>(m_time * framesPerSecond) % (columns * rows));
}

void FilmPlayer::ShowFrame(int number) {
    const float width = 1 / static_cast<float>(columns), height = 1 / static_cast<float>(rows);
    const auto column = static_cast<float>(number % columns), row = static_cast<float>(number / columns);
    // V runs upwards but rows count from the top: frame 7 of 6 by 4 starts at (1/6, 0.5).
    GetComponent<RawImage>()->SetUVRect({column * width, 1 - (row + 1) * height, width, height});
}
