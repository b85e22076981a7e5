class EdgeTTSException(Exception):
    pass


class NoAudioReceived(EdgeTTSException):
    pass
