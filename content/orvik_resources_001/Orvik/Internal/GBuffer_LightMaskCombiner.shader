from: Orvik/Internal/PartialCopy
