class OutOfMemoryError(RuntimeError):
    pass


def empty_cache():
    pass
