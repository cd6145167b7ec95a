namespace Client;

/// <summary>Stores the image files of players. If an operation fails, its task ends with the exception.</summary>
interface IImageStore
{
    void SwitchCredentials(string accessKeyId, string accessKeySecret, string securityToken);

    /// <param name="process">
    /// How the store should convert the image before sending it, such as "image/resize,m_fixed,w_64,h_64"; "" to leave it as it is.
    /// </param>
    Task<byte[]> Get(string key, string process);

    Task Put(string key, Stream image);
    Task Delete(string key);
}
