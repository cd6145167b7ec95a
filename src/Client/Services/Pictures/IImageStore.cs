namespace Client;

/// <summary>Where the files of players' pictures lie. What fails ends its task with the reason.</summary>
interface IImageStore
{
    void SwitchCredentials(string akId, string ak, string stoken);

    /// <param name="process">
    /// What the store is to do with the picture first, such as "image/resize,m_fixed,w_64,h_64"; "" for nothing.
    /// </param>
    Task<byte[]> Get(string key, string process);

    Task Put(string key, Stream picture);
    Task Delete(string key);
}
