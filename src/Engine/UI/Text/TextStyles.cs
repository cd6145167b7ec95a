namespace Engine;

/// <summary>All text styles, loaded when they are first needed.</summary>
sealed class TextStyles : IResource<TextStyles>
{
    readonly Dictionary<string, TextStyle> styles = [];

    static string IResource<TextStyles>.Folder => "Font";

    static TextStyles? IResource<TextStyles>.Load(string path) =>
        Resources.Files.Find(path) is { } file ? new TextStyles(Markup.Read(file)) : null;

    TextStyles(Markup markup)
    {
        var problems = new List<TemplateException>();
        foreach (var style in markup.Children)
            styles[style["name"] ?? ""] = (TextStyle)new TemplateBuilder(problems).ReadRecord(null, typeof(TextStyle), style, 0);
        foreach (var problem in problems) Loop.Log.Error(problem.Message);
    }

    static Dictionary<string, TextStyle> All => Resources.Find<TextStyles>("styles")?.styles ?? [];

    public static TextStyle Find(string name) => All.GetValueOrDefault(name) ?? Default;

    public static IEnumerable<string> Names => All.Keys;

    static readonly TextStyle Default = new();
}
