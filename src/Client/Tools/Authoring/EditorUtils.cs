using Common;

namespace Client;

/// <summary>A clipboard for map authors. It holds JSON in the format of the modes' files.</summary>
public static class EditorUtils
{
    public static string myContent { get; private set; } = "";

    public static void CopyContent(object content) => myContent = JsonUtils.ToJson(content);

    /// <summary>Returns the clipboard's content as the given type, or null if it has another format.</summary>
    public static object? ParseContent(Type type)
    {
        try { return JsonUtils.FromJson(myContent, type); }
        catch (System.Text.Json.JsonException) { return null; }
    }
}
