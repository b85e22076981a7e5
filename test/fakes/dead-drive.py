"""Mounts a drive in a folder that never answers anybody, until its input ends. Only root may do this."""
import ctypes
import os
import sys

folder = sys.argv[1].encode()
libc = ctypes.CDLL("libc.so.6", use_errno=True)
channel = os.open("/dev/fuse", os.O_RDWR)
options = f"fd={channel},rootmode=40000,user_id=0,group_id=0,allow_other".encode()
if libc.mount(b"dead", folder, b"fuse", 0, options) != 0:
    sys.exit(os.strerror(ctypes.get_errno()))
print("ready", flush=True)
sys.stdin.read()
LAZILY = 2
libc.umount2(folder, LAZILY)
