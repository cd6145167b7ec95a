namespace Client;

/// <summary>
/// The program that the client runs in, where there is one: it knows the player's account and his album. It answers through
/// <see cref="DeviceManager"/>.
/// </summary>
public interface IDeviceHost
{
    void Login();
    void Logout();
    void OpenAlbum();
}
