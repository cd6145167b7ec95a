namespace Client;

/// <summary>
/// A program that hosts the client and provides the player's account and photo album. It replies through the callbacks of
/// <see cref="DeviceManager"/>.
/// </summary>
public interface IDeviceHost
{
    void Login();
    void Logout();
    void OpenAlbum();
}
