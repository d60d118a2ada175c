# Of the sheet that moves, over those that lie.
from: Custom/DezavazovivPageShader
queue: 3010
