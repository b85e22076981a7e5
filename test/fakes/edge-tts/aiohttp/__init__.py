"""The errors with which the network library reports what the stand-in for online voices pretends."""


class ClientError(Exception):
    pass


class ClientConnectorError(ClientError, OSError):
    pass


class WSServerHandshakeError(ClientError):
    status = 403
