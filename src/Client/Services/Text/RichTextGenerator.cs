using Engine;

namespace Client;

/// <summary>
/// Shows text with inline icons, which cover spaces that are reserved for them. The icon "key/K" shows the K key, labelled as on the
/// player's keyboard; it is left out while the player uses a touchscreen.
/// </summary>
public sealed partial class RichTextGenerator : Component
{
    const string KeyPrefix = "key/";

    /// <summary>Reserves the space for an icon, because automatic line breaks must not occur within it.</summary>
    const char NonBreakingSpace = '\u00A0';

    public Text myText;
    public string myContent = "";

    /// <summary>
    /// The width at which lines are broken, even within words. With the maximum value, the text element breaks them itself.
    /// </summary>
    public int myMaxLineWidth = int.MaxValue;

    /// <summary>Heights relative to the font size.</summary>
    public float myIconSize = 1, myKeySize = 1.25f;

    /// <summary>Must contain a <see cref="KeyCap"/>.</summary>
    public SceneObject? myKeyPrefab;

    /// <summary>The icons, each with the spaces that it covers in the text.</summary>
    readonly List<(SceneObject Icon, int FirstSpace, int SpaceCount)> icons = [];

    System.Numerics.Vector2 shownSize;
    bool showsKeys;

    /// <summary>The displayed text, including the spaces for the icons.</summary>
    string shownText = "";

    protected override void WhenStarted()
    {
        if (!myText.Wrap) myMaxLineWidth = int.MaxValue;
        Refresh();
    }

    protected override void EachFrame()
    {
        if (myText.Obj.Area!.Size != shownSize || showsKeys == Input.LastInputWasTouch) Refresh();
    }

    /// <summary>Returns whether an icon exists.</summary>
    public static bool HasIcon(string icon) =>
        IsKey(icon) ? Enum.TryParse<Key>(icon[KeyPrefix.Length..], out _) : Resources.Find<Sprite>(icon) != null;

    static bool IsKey(string icon) => icon.StartsWith(KeyPrefix, StringComparison.Ordinal);

    /// <summary>Changes the content of a text element. Icons are shown if the element has a generator.</summary>
    public static void Show(Text text, string content)
    {
        if (text.Obj.Get<RichTextGenerator>() is not { } icons)
        {
            text.Content = content;
            return;
        }
        icons.myContent = content;
        icons.Refresh();
    }

    public void Refresh()
    {
        foreach (var (icon, _, _) in icons) icon.Destroy();
        icons.Clear();
        shownSize = myText.Obj.Area!.Size;
        showsKeys = !Input.LastInputWasTouch;
        var group = RichTextParser.ConvertText(myContent);
        shownText = group.myContent;
        var insertedCount = 0;
        foreach (var element in group.myElements)
            if (MakeIcon(element.myContent) is { } icon) AddIcon(icon, element.myStartX, ref insertedCount);
        BreakLine(shownText.Length);
        myText.Content = shownText;
        PlaceIcons();
    }

    SceneObject? MakeIcon(string name)
    {
        if (IsKey(name)) return showsKeys ? MakeKey(name[KeyPrefix.Length..]) : null;
        var icon = new SceneObject("icon", myText.Obj).Add<Image>();
        icon.Sprite = ResourceManager.LoadSprite(name);
        icon.Target = false;
        icon.SetNativeSize();
        var area = icon.Obj.Area!;
        var height = myText.EffectiveSize * myIconSize;
        area.Width = area.Height > 0 ? area.Width / area.Height * height : height;
        area.Height = height;
        return icon.Obj;
    }

    SceneObject? MakeKey(string letter)
    {
        if (myKeyPrefab?.Copy(myText.Obj) is not { } key) return null;
        key.FindInChildren<KeyCap>()!.myLetter.Content = letter;
        key.LocalScale = new(myText.EffectiveSize * myKeySize / key.Area!.Height);
        return key;
    }

    static float GetWidth(SceneObject icon) => icon.Area!.Width * icon.LocalScale.X;

    float SpaceWidth => myText.Measure($"{NonBreakingSpace}s").X - myText.Measure("s").X;

    void AddIcon(SceneObject icon, int plainIndex, ref int insertedCount)
    {
        insertedCount += BreakLine(plainIndex + insertedCount);
        var index = plainIndex + insertedCount;
        var line = shownText[GetLineStart(index)..index];
        if (myMaxLineWidth != int.MaxValue && myText.Measure(line).X + GetWidth(icon) > myMaxLineWidth)
        {
            shownText = shownText.Insert(index, "\n");
            index++;
            insertedCount++;
        }
        var spaces = (int)MathF.Ceiling(GetWidth(icon) / SpaceWidth);
        shownText = shownText.Insert(index, new string(NonBreakingSpace, spaces));
        insertedCount += spaces;
        icons.Add((icon, index, spaces));
    }

    /// <summary>Wraps the line that ends at an index if it is too long.</summary>
    /// <returns>The number of characters by which the text has grown.</returns>
    int BreakLine(int end)
    {
        if (myMaxLineWidth == int.MaxValue) return 0;
        var start = GetLineStart(end);
        var line = UGUITextWrapWithWhitespace.WrapLine(shownText[start..end], myText, myMaxLineWidth, SpaceWidth);
        shownText = shownText[..start] + line + shownText[end..];
        return line.Length - (end - start);
    }

    int GetLineStart(int index) => index == 0 ? 0 : shownText.LastIndexOf('\n', index - 1) + 1;

    void PlaceIcons()
    {
        var carets = myText.CaretPositions();
        foreach (var (icon, index, spaces) in icons)
        {
            var firstSpace = UIUtils.StripSymbols(shownText[..index])!.Length;
            var (position, height) = carets[firstSpace];
            // If the text is shrunk to fit, its icons shrink too.
            icon.LocalScale *= MathF.Min(1, (carets[firstSpace + spaces].At.X - position.X) / (spaces * SpaceWidth));
            icon.LocalPosition = new(position.X + GetWidth(icon) / 2, position.Y + height / 2, 0);
        }
    }
}
