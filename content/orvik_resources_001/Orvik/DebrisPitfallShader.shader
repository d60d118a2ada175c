# Things that fall into a pit: behind the floor, whatever their depth.
from: Orvik/LitCutoutUber
queue: 2400
