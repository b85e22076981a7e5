"""A key store of the desktop that holds one locked item. Unlocking it asks a question that nobody answers."""
import dbus
import dbus.service
from dbus.mainloop.glib import DBusGMainLoop
from gi.repository import GLib

ROOT = "/org/freedesktop/secrets"
COLLECTION = ROOT + "/collection/login"
ITEM = COLLECTION + "/1"
SERVICE = "org.freedesktop.Secret.Service"
LOCKED = {
    COLLECTION: {"org.freedesktop.Secret.Collection": {"Locked": True, "Label": "Login"}},
    ITEM: {"org.freedesktop.Secret.Item": {"Locked": True, "Label": "master-key"}},
}


class Properties(dbus.service.Object):
    @dbus.service.method(dbus.PROPERTIES_IFACE, "ss", "v")
    def Get(self, interface, name):
        return LOCKED[self._object_path][interface][name]

    @dbus.service.method(dbus.PROPERTIES_IFACE, "s", "a{sv}")
    def GetAll(self, interface):
        return LOCKED.get(self._object_path, {}).get(interface, {})


class Service(Properties):
    @dbus.service.method(SERVICE, "sv", "vo")
    def OpenSession(self, _algorithm, _input):
        # Half of a key exchange; no secret ever crosses this session.
        return dbus.ByteArray(bytes([2]) * 128), ROOT + "/session/1"

    @dbus.service.method(SERVICE, "a{ss}", "aoao")
    def SearchItems(self, _attributes):
        return [], [ITEM]

    @dbus.service.method(SERVICE, "s", "o")
    def ReadAlias(self, _name):
        return COLLECTION

    @dbus.service.method(SERVICE, "ao", "aoo")
    def Unlock(self, _objects):
        return [], ROOT + "/prompt/1"


class Prompt(dbus.service.Object):
    @dbus.service.method("org.freedesktop.Secret.Prompt", "s", "")
    def Prompt(self, _window):
        print("asked", flush=True)


DBusGMainLoop(set_as_default=True)
bus = dbus.SessionBus()
name = dbus.service.BusName("org.freedesktop.secrets", bus)
objects = [Service(bus, ROOT), Properties(bus, COLLECTION), Properties(bus, ITEM), Prompt(bus, ROOT + "/prompt/1")]
print("ready", flush=True)
GLib.MainLoop().run()
