using Common;

namespace Client;

/// <summary>Keeps what somebody copies while he makes a map, as the files of modes write it.</summary>
public static class EditorUtils
{
    public static string myContent { get; private set; } = "";

    public static void CopyContent(object content) => myContent = JsonUtils.ToJson(content);

    /// <returns>None when something else was copied.</returns>
    public static object? ParseContent(Type type)
    {
        try { return JsonUtils.FromJson(myContent, type); }
        catch (System.Text.Json.JsonException) { return null; }
    }
}
