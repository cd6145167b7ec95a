using Engine;

namespace Client;

/// <summary>
/// Shows a text with icons in its lines. Spaces keep the room in which an icon stands. An icon called "key/K" is that key as the player's
/// keyboard has it; whoever plays with his fingers doesn't see it.
/// </summary>
public sealed partial class RichTextGenerator : Component
{
    const string KeyPrefix = "key/";

    /// <summary>Lines that the text breaks by itself break at words, but never within the room of an icon.</summary>
    const char NonBreakingSpace = '\u00A0';

    public Text myText;
    public string myContent = "";

    /// <summary>Where lines are broken, also within words; the largest number for where the text breaks them.</summary>
    public int myMaxLineWidth = int.MaxValue;

    /// <summary>How high a picture is, and a key, in letters.</summary>
    public float myIconSize = 1, myKeySize = 1.25f;

    /// <summary>Has a <see cref="KeyCap"/>.</summary>
    public SceneObject? myKeyPrefab;

    /// <summary>The icons, the places of their first spaces in the text, and how many they are.</summary>
    readonly List<(SceneObject Icon, int Place, int Spaces)> icons = [];

    System.Numerics.Vector2 shownSize;
    bool withKeys;

    /// <summary>The text that is shown, with the spaces for the icons.</summary>
    string shownText = "";

    protected override void WhenStarted()
    {
        if (!myText.Wrap) myMaxLineWidth = int.MaxValue;
        Refresh();
    }

    protected override void EachFrame()
    {
        if (myText.Obj.Area!.Size != shownSize || withKeys == Input.LastInputWasTouch) Refresh();
    }

    /// <summary>Whether an icon of that name can be shown.</summary>
    public static bool HasIcon(string icon) =>
        IsKey(icon) ? Enum.TryParse<Key>(icon[KeyPrefix.Length..], out _) : Resources.Find<Sprite>(icon) != null;

    static bool IsKey(string icon) => icon.StartsWith(KeyPrefix, StringComparison.Ordinal);

    /// <summary>Shows something else in an element, with its icons if the element has a generator.</summary>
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
        withKeys = !Input.LastInputWasTouch;
        var group = RichTextParser.ConvertText(myContent);
        shownText = group.myContent;
        var inserted = 0;
        foreach (var element in group.myElements)
            if (MakeIcon(element.myContent) is { } icon) AddIcon(icon, element.myStartX, ref inserted);
        BreakLine(shownText.Length);
        myText.Content = shownText;
        PlaceIcons();
    }

    SceneObject? MakeIcon(string name)
    {
        if (IsKey(name)) return withKeys ? MakeKey(name[KeyPrefix.Length..]) : null;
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

    void AddIcon(SceneObject icon, int at, ref int inserted)
    {
        inserted += BreakLine(at + inserted);
        var place = at + inserted;
        var line = shownText[LineStart(place)..place];
        if (myMaxLineWidth != int.MaxValue && myText.Measure(line).X + GetWidth(icon) > myMaxLineWidth)
        {
            shownText = shownText.Insert(place, "\n");
            place++;
            inserted++;
        }
        var spaces = (int)MathF.Ceiling(GetWidth(icon) / SpaceWidth);
        shownText = shownText.Insert(place, new string(NonBreakingSpace, spaces));
        inserted += spaces;
        icons.Add((icon, place, spaces));
    }

    /// <summary>Breaks the line that ends at a place where it is too long.</summary>
    /// <returns>By how much the text has grown.</returns>
    int BreakLine(int end)
    {
        if (myMaxLineWidth == int.MaxValue) return 0;
        var start = LineStart(end);
        var line = UGUITextWrapWithWhitespace.WrapLine(shownText[start..end], myText, myMaxLineWidth, SpaceWidth);
        shownText = shownText[..start] + line + shownText[end..];
        return line.Length - (end - start);
    }

    int LineStart(int place) => place == 0 ? 0 : shownText.LastIndexOf('\n', place - 1) + 1;

    void PlaceIcons()
    {
        var letters = myText.CaretPositions();
        foreach (var (icon, place, spaces) in icons)
        {
            var first = UIUtils.StripSymbols(shownText[..place])!.Length;
            var (at, height) = letters[first];
            // A text that shrinks to fit takes its icons along.
            icon.LocalScale *= MathF.Min(1, (letters[first + spaces].At.X - at.X) / (spaces * SpaceWidth));
            icon.LocalPosition = new(at.X + GetWidth(icon) / 2, at.Y + height / 2, 0);
        }
    }
}
