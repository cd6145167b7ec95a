using Common;

namespace Client;

public sealed partial class RichTextGenerator
{
    /// <summary>Logs the elements that a text was split into.</summary>
    public static void PrintGroup(string source, TextElementGroup group)
    {
        var parts = group.myElements.Select(static part => $"{part.myElementType}:{part.myContent}\nstartX:{part.myStartX}\n");
        LogUtils.Info(string.Join('\n', [source, group.myContent, .. parts]));
    }
}
