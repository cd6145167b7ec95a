using System.Collections;
using System.Globalization;
using System.Numerics;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL_EventType;
using static SDL.SDL3;

namespace Engine;

/// <summary>
/// Plays what a person would do, one step a line, as the window's own events:
/// <code>
/// wait PlayButton            until an element (or the end of its path, or a "text" in quotes) can be seen, 20 seconds at most
/// wait PlayButton 60         the same with another limit
/// wait 1.5                   some seconds
/// click "PLAY!"              an element, a text, an object of the world, or a point: click 640 360
/// drag Knob 900 300          from an element or point to another;  pull Knob 900 300  the same, and holds it there;  release
/// type "Pip"                 letters
/// press Enter                a key;  hold W 2  for some seconds;  down W  and  up W  for several at once
/// until beaten K             presses a key again and again, two minutes at most, until something has happened that the host knows
/// picture lobby              lobby.png in the folder for pictures
/// expect "3 coins"           now, or the script fails;  expect no "3 coins"
/// play parts/newcomer        the steps of another script, named from this one's folder
/// end
/// </code>
/// </summary>
public sealed unsafe class ScriptPlayer
{
    const int MaxWaitSeconds = 120;

    readonly GameWindow window;
    readonly string screenshotFolder;
    IEnumerator steps;
    double waitUntil;
    Vector2 dragPosition;

    public ScriptPlayer(GameWindow window, string file, string pictures) : this(window, file, File.ReadAllLines(file), pictures) { }

    /// <param name="file">Failures name it, and other scripts are found beside it.</param>
    public ScriptPlayer(GameWindow window, string file, string[] lines, string pictures)
    {
        this.window = window;
        this.screenshotFolder = pictures;
        steps = Play(file, lines);
    }

    /// <summary>Further steps that the host of the game knows, each with the one word that may follow it.</summary>
    public Dictionary<string, Action<string>> Steps { get; } = [];

    /// <summary>What the host knows to have happened, by the words for it.</summary>
    public Dictionary<string, Func<bool>> Conditions { get; } = [];

    public bool IsOver { get; private set; }

    /// <summary>The step that could not be done; none as long as all went well.</summary>
    public string? Failure { get; private set; }

    /// <summary>Does what is due; after each frame, before it is shown.</summary>
    public void Step()
    {
        if (IsOver || Time.UnscaledSeconds < waitUntil) return;
        try { IsOver = !steps.MoveNext(); }
        catch (Exception error)
        {
            Failure = error.Message;
            steps = Save("failure");
        }
    }

    IEnumerator Play(string file, string[] lines)
    {
        for (var number = 1; number <= lines.Length; number++)
        {
            var words = SplitWords(lines[number - 1]);
            if (words.Count == 0) continue;
            var place = $"{Path.GetFileName(file)}({number}) {lines[number - 1].Trim()}";
            string Word(int at) => words.Count > at ? words[at] : throw new ScriptException($"{place}: a word is missing.");
            switch (words[0])
            {
                case "wait" when words.Count == 2 && IsNumber(words[1], out var seconds):
                    waitUntil = Time.UnscaledSeconds + seconds;
                    yield return null;
                    break;
                case "wait":
                    var limit = Time.UnscaledSeconds + (words.Count > 2 ? Number(words[2], place) : 20);
                    while (Find(Word(1)) == null)
                    {
                        if (Time.UnscaledSeconds > limit) throw new ScriptException($"{place}: it never came.");
                        yield return null;
                    }
                    break;
                case "click":
                    var at = PointOf(words, 1, place, out _);
                    Mouse(SDL_EVENT_MOUSE_MOTION, at);
                    Mouse(SDL_EVENT_MOUSE_BUTTON_DOWN, at);
                    Mouse(SDL_EVENT_MOUSE_BUTTON_UP, at);
                    for (var frame = 0; frame < 4; frame++) yield return null;
                    break;
                case "point":
                    Mouse(SDL_EVENT_MOUSE_MOTION, PointOf(words, 1, place, out _));
                    yield return null;
                    break;
                case "drag" or "pull":
                    var from = PointOf(words, 1, place, out var next);
                    var to = PointOf(words, next, place, out _);
                    Mouse(SDL_EVENT_MOUSE_MOTION, from);
                    Mouse(SDL_EVENT_MOUSE_BUTTON_DOWN, from);
                    for (var part = 1; part <= 10; part++)
                    {
                        yield return null;
                        Mouse(SDL_EVENT_MOUSE_MOTION, Vector2.Lerp(from, to, part / 10f));
                    }
                    yield return null;
                    dragPosition = to;
                    if (words[0] == "drag") goto case "release";
                    break;
                case "release":
                    Mouse(SDL_EVENT_MOUSE_BUTTON_UP, dragPosition);
                    for (var frame = 0; frame < 3; frame++) yield return null;
                    break;
                case "type":
                    foreach (var letter in Word(1).EnumerateRunes())
                    {
                        Type(letter.ToString());
                        yield return null;
                    }
                    break;
                case "press":
                    Press(KeyOf(Word(1), place), true);
                    Press(KeyOf(Word(1), place), false);
                    for (var frame = 0; frame < 3; frame++) yield return null;
                    break;
                case "hold":
                    Press(KeyOf(Word(1), place), true);
                    waitUntil = Time.UnscaledSeconds + Number(Word(2), place);
                    yield return null;
                    Press(KeyOf(Word(1), place), false);
                    yield return null;
                    break;
                case "until":
                    var hasHappened = Conditions.GetValueOrDefault(Word(1))
                        ?? throw new ScriptException($"{place}: nobody knows what {words[1]} is.");
                    var key = KeyOf(Word(2), place);
                    var end = Time.UnscaledSeconds + MaxWaitSeconds;
                    for (var isDown = true; !hasHappened(); isDown = !isDown)
                    {
                        if (Time.UnscaledSeconds > end) throw new ScriptException($"{place}: it never happened.");
                        Press(key, isDown);
                        waitUntil = Time.UnscaledSeconds + 0.1;
                        yield return null;
                    }
                    Press(key, false);
                    break;
                case "down" or "up":
                    Press(KeyOf(Word(1), place), words[0] == "down");
                    yield return null;
                    break;
                case "picture":
                    for (var saving = Save(Word(1)); saving.MoveNext();) yield return null;
                    break;
                case "expect" when Word(1) == "no":
                    if (Find(Word(2)) != null) throw new ScriptException($"{place}: it is there.");
                    break;
                case "expect":
                    if (Find(Word(1)) == null) throw new ScriptException($"{place}: it isn't there.");
                    break;
                case "play":
                    var other = Path.Combine(Path.GetDirectoryName(file)!, Word(1) + ".txt");
                    if (!File.Exists(other)) throw new ScriptException($"{place}: there is no {other}.");
                    for (var part = Play(other, File.ReadAllLines(other)); part.MoveNext();) yield return null;
                    break;
                case "end": yield break;
                case var known when Steps.TryGetValue(known, out var step): step(words.ElementAtOrDefault(1) ?? ""); break;
                default: throw new ScriptException($"{place}: there is no step {words[0]}.");
            }
        }
    }

    IEnumerator Save(string picture)
    {
        var drawsAll = window.IsRendering;
        window.IsRendering = true;
        yield return null;
        Directory.CreateDirectory(screenshotFolder);
        File.WriteAllBytes(Path.Combine(screenshotFolder, picture + ".png"), window.TakeScreenshot().ToPng());
        window.IsRendering = drawsAll;
    }

    // ---- what a line names

    static List<string> SplitWords(string line)
    {
        var words = new List<string>();
        for (var i = 0; i < line.Length && line[i] != '#';)
        {
            if (char.IsWhiteSpace(line[i]))
            {
                i++;
                continue;
            }
            var end = EndOfWord(line, i);
            words.Add(line[i..end]);
            i = end;
        }
        return [.. words.Select((word, i) => i == 1 && words[0] is "type" or "picture" ? word.Trim('"') : word)];
    }

    /// <summary>Behind a word, or behind all that stands in quotes.</summary>
    static int EndOfWord(string line, int start)
    {
        if (line[start] == '"')
        {
            var quote = line.IndexOf('"', start + 1);
            return quote < 0 ? line.Length : quote + 1;
        }
        var end = start + 1;
        while (end < line.Length && !char.IsWhiteSpace(line[end])) end++;
        return end;
    }

    static bool IsNumber(string word, out float number) => float.TryParse(word, CultureInfo.InvariantCulture, out number);

    static float Number(string word, string place) =>
        IsNumber(word, out var number) ? number : throw new ScriptException($"{place}: {word} is no number.");

    static Key KeyOf(string word, string place) =>
        Enum.TryParse<Key>(word, true, out var key) ? key : throw new ScriptException($"{place}: there is no key {word}.");

    static Vector2 PointOf(List<string> words, int at, string place, out int next)
    {
        next = at + 1;
        if (words.Count <= at) throw new ScriptException($"{place}: where?");
        if (IsNumber(words[at], out var x) && words.Count > at + 1 && IsNumber(words[at + 1], out var y))
        {
            next = at + 2;
            // Scripts count from the upper left, as pictures do.
            return new(x, Screen.Height - y);
        }
        return Find(words[at]) ?? throw new ScriptException($"{place}: {words[at]} isn't there.");
    }

    /// <summary>Where on the screen something can be seen: an element, a text in quotes, or an object of the world.</summary>
    static Vector2? Find(string what)
    {
        foreach (var obj in Scenes.All())
            if (obj.ActiveInTree && Matches(obj, what) && ScreenPositionOf(obj) is { } place) return place;
        return null;
    }

    static bool Matches(SceneObject obj, string what)
    {
        if (what[0] != '"') return obj.PathEndsWith(what);
        return obj.Get<Text>() is { Enabled: true } text && text.Layout.PlainText.Contains(what.Trim('"'), StringComparison.OrdinalIgnoreCase);
    }

    /// <summary>Where on the screen the middle of an object is; none when it can't be seen.</summary>
    static Vector2? ScreenPositionOf(SceneObject obj)
    {
        if (obj.Area is { } area)
        {
            if (obj.FindInParents<Canvas>() == null || IsFaded(obj)) return null;
            var middle = Canvas.ToScreen(obj.ToWorld(new(area.Rect.Centre, 0)));
            return Vector2.Clamp(middle, Vector2.Zero, Screen.Size) == middle ? middle : null;
        }
        if (Camera.Main is not { } camera) return null;
        var renderer = obj.FindInChildren<Renderer>();
        var point = camera.ToScreen(renderer?.WorldBounds.Centre ?? obj.Position);
        return point.Z > 0 ? new(point.X, point.Y) : null;
    }

    static bool IsFaded(SceneObject? obj)
    {
        for (; obj != null; obj = obj.Parent)
            if (obj.Get<Group>() is { Enabled: true, Opacity: < 0.1f }) return true;
        return false;
    }

    // ---- events

    void Mouse(SDL_EventType type, Vector2 at)
    {
        var point = Screen.ToPixels(at) / window.PixelDensity;
        var e = new SDL_Event { type = (uint)type };
        if (type == SDL_EVENT_MOUSE_MOTION)
        {
            e.motion.windowID = SDL_GetWindowID(window.Handle);
            (e.motion.x, e.motion.y) = (point.X, point.Y);
        }
        else
        {
            e.button.windowID = SDL_GetWindowID(window.Handle);
            e.button.button = (byte)SDLButton.SDL_BUTTON_LEFT;
            (e.button.x, e.button.y) = (point.X, point.Y);
        }
        SDL_PushEvent(&e);
    }

    static void Press(Key key, bool down)
    {
        var e = new SDL_Event { type = (uint)(down ? SDL_EVENT_KEY_DOWN : SDL_EVENT_KEY_UP) };
        e.key.scancode = WindowInput.CodeOf(key);
        SDL_PushEvent(&e);
    }

    static void Type(string letters)
    {
        var e = new SDL_Event { type = (uint)SDL_EVENT_TEXT_INPUT };
        // The event is read in the next frame; the few bytes stay until the program ends.
        e.text.text = (byte*)Marshal.StringToCoTaskMemUTF8(letters);
        SDL_PushEvent(&e);
    }
}

/// <summary>A step of a script could not be done.</summary>
public sealed class ScriptException(string message) : Exception(message);
