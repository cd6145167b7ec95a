using System.Collections;
using System.Globalization;
using System.Numerics;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL_EventType;
using static SDL.SDL3;

namespace Engine;

/// <summary>
/// Plays a script of user input, one step per line, by sending events to the window:
/// <code>
/// wait PlayButton            until an element (by name or end of path) or a "text" in quotes is visible, 20 seconds at most
/// wait PlayButton 60         the same with another limit
/// wait 1.5                   for a number of seconds
/// click "PLAY!"              an element, a text, an object of the world or a point: click 640 360
/// point Knob                 moves the pointer there without clicking
/// drag Knob 900 300          from an element or point to another;  pull Knob 900 300  keeps holding it until  release
/// type "Pip"                 characters
/// press Enter                a key;  hold W 2  for a few seconds;  down W  and  up W  to hold several keys simultaneously
/// until beaten K             presses a key repeatedly until a condition of the host is true, two minutes at most
/// picture start              saves a screenshot as start.png
/// expect "3 coins"           fails unless this is visible now;  expect no "3 coins"  fails if it is
/// play parts/newcomer        the steps of another script, with a path relative to this one's folder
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

    public ScriptPlayer(GameWindow window, string file, string screenshotFolder)
        : this(window, file, File.ReadAllLines(file), screenshotFolder) { }

    /// <param name="file">Named in error messages. Other scripts are found relative to it.</param>
    public ScriptPlayer(GameWindow window, string file, string[] lines, string screenshotFolder)
    {
        this.window = window;
        this.screenshotFolder = screenshotFolder;
        steps = Play(file, lines);
    }

    /// <summary>Additional steps that the host provides. Each gets the word after its name, or "".</summary>
    public Dictionary<string, Action<string>> Steps { get; } = [];

    /// <summary>Conditions that the host provides for <c>until</c>, by name.</summary>
    public Dictionary<string, Func<bool>> Conditions { get; } = [];

    public bool HasEnded { get; private set; }

    /// <summary>Describes the step that failed; null if none has.</summary>
    public string? Failure { get; private set; }

    /// <summary>Runs the next step if it is time. Called after each frame, before the frame is shown.</summary>
    public void Step()
    {
        if (HasEnded || Time.UnscaledSeconds < waitUntil) return;
        try { HasEnded = !steps.MoveNext(); }
        catch (Exception error)
        {
            Failure = error.Message;
            steps = SaveScreenshot("failure");
        }
    }

    IEnumerator Play(string file, string[] lines)
    {
        for (var number = 1; number <= lines.Length; number++)
        {
            var words = SplitWords(lines[number - 1]);
            if (words.Count == 0) continue;
            var location = $"{Path.GetFileName(file)}({number}) {lines[number - 1].Trim()}";
            string Word(int index) => words.Count > index ? words[index] : throw new ScriptException($"{location}: a word is missing.");
            switch (words[0])
            {
                case "wait" when words.Count == 2 && IsNumber(words[1], out var seconds):
                    waitUntil = Time.UnscaledSeconds + seconds;
                    yield return null;
                    break;
                case "wait":
                    var limit = Time.UnscaledSeconds + (words.Count > 2 ? ParseNumber(words[2], location) : 20);
                    while (Find(Word(1)) == null)
                    {
                        if (Time.UnscaledSeconds > limit) throw new ScriptException($"{location}: it didn't appear in time.");
                        yield return null;
                    }
                    break;
                case "click":
                    var clickPosition = ParsePoint(words, 1, location, out _);
                    SendMouse(SDL_EVENT_MOUSE_MOTION, clickPosition);
                    SendMouse(SDL_EVENT_MOUSE_BUTTON_DOWN, clickPosition);
                    SendMouse(SDL_EVENT_MOUSE_BUTTON_UP, clickPosition);
                    for (var frame = 0; frame < 4; frame++) yield return null;
                    break;
                case "point":
                    SendMouse(SDL_EVENT_MOUSE_MOTION, ParsePoint(words, 1, location, out _));
                    yield return null;
                    break;
                case "drag" or "pull":
                    var from = ParsePoint(words, 1, location, out var next);
                    var to = ParsePoint(words, next, location, out _);
                    SendMouse(SDL_EVENT_MOUSE_MOTION, from);
                    SendMouse(SDL_EVENT_MOUSE_BUTTON_DOWN, from);
                    for (var part = 1; part <= 10; part++)
                    {
                        yield return null;
                        SendMouse(SDL_EVENT_MOUSE_MOTION, Vector2.Lerp(from, to, part / 10f));
                    }
                    yield return null;
                    dragPosition = to;
                    if (words[0] == "drag") goto case "release";
                    break;
                case "release":
                    SendMouse(SDL_EVENT_MOUSE_BUTTON_UP, dragPosition);
                    for (var frame = 0; frame < 3; frame++) yield return null;
                    break;
                case "type":
                    foreach (var rune in Word(1).EnumerateRunes())
                    {
                        SendText(rune.ToString());
                        yield return null;
                    }
                    break;
                case "press":
                    SendKey(ParseKey(Word(1), location), true);
                    SendKey(ParseKey(Word(1), location), false);
                    for (var frame = 0; frame < 3; frame++) yield return null;
                    break;
                case "hold":
                    SendKey(ParseKey(Word(1), location), true);
                    waitUntil = Time.UnscaledSeconds + ParseNumber(Word(2), location);
                    yield return null;
                    SendKey(ParseKey(Word(1), location), false);
                    yield return null;
                    break;
                case "until":
                    var hasHappened = Conditions.GetValueOrDefault(Word(1))
                        ?? throw new ScriptException($"{location}: there is no condition {words[1]}.");
                    var key = ParseKey(Word(2), location);
                    var end = Time.UnscaledSeconds + MaxWaitSeconds;
                    for (var isDown = true; !hasHappened(); isDown = !isDown)
                    {
                        if (Time.UnscaledSeconds > end) throw new ScriptException($"{location}: it didn't happen in time.");
                        SendKey(key, isDown);
                        waitUntil = Time.UnscaledSeconds + 0.1;
                        yield return null;
                    }
                    SendKey(key, false);
                    break;
                case "down" or "up":
                    SendKey(ParseKey(Word(1), location), words[0] == "down");
                    yield return null;
                    break;
                case "picture":
                    for (var saving = SaveScreenshot(Word(1)); saving.MoveNext();) yield return null;
                    break;
                case "expect" when Word(1) == "no":
                    if (Find(Word(2)) != null) throw new ScriptException($"{location}: it is visible.");
                    break;
                case "expect":
                    if (Find(Word(1)) == null) throw new ScriptException($"{location}: it isn't visible.");
                    break;
                case "play":
                    var other = Path.Combine(Path.GetDirectoryName(file)!, Word(1) + ".txt");
                    if (!File.Exists(other)) throw new ScriptException($"{location}: there is no {other}.");
                    for (var nested = Play(other, File.ReadAllLines(other)); nested.MoveNext();) yield return null;
                    break;
                case "end": yield break;
                case var known when Steps.TryGetValue(known, out var step): step(words.ElementAtOrDefault(1) ?? ""); break;
                default: throw new ScriptException($"{location}: there is no step {words[0]}.");
            }
        }
    }

    IEnumerator SaveScreenshot(string picture)
    {
        var wasRendering = window.IsRendering;
        window.IsRendering = true;
        yield return null;
        Directory.CreateDirectory(screenshotFolder);
        File.WriteAllBytes(Path.Combine(screenshotFolder, picture + ".png"), window.TakeScreenshot().ToPng());
        window.IsRendering = wasRendering;
    }

    // ---- parsing lines and finding objects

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
            var end = FindWordEnd(line, i);
            words.Add(line[i..end]);
            i = end;
        }
        return [.. words.Select((word, i) => i == 1 && words[0] is "type" or "picture" ? word.Trim('"') : word)];
    }

    /// <summary>Returns the index after a word or a quoted string.</summary>
    static int FindWordEnd(string line, int start)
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

    static float ParseNumber(string word, string location) =>
        IsNumber(word, out var number) ? number : throw new ScriptException($"{location}: {word} is not a number.");

    static Key ParseKey(string word, string location)
    {
        // Digit keys are named Digit0 to Digit9. A digit alone would be parsed as the number of an enum member.
        var name = char.IsAsciiDigit(word[0]) ? $"Digit{word}" : word;
        return Enum.TryParse<Key>(name, true, out var key) ? key : throw new ScriptException($"{location}: there is no key {word}.");
    }

    static Vector2 ParsePoint(List<string> words, int index, string location, out int next)
    {
        next = index + 1;
        if (words.Count <= index) throw new ScriptException($"{location}: an element or a point is missing.");
        if (IsNumber(words[index], out var x) && words.Count > index + 1 && IsNumber(words[index + 1], out var y))
        {
            next = index + 2;
            // Scripts measure from the upper left, as images do.
            return new(x, Screen.Height - y);
        }
        return Find(words[index]) ?? throw new ScriptException($"{location}: {words[index]} isn't visible.");
    }

    /// <summary>Returns the position on the screen of something visible: an element, a quoted label or an object in the world.</summary>
    static Vector2? Find(string name)
    {
        foreach (var obj in Scenes.All())
            if (obj.ActiveInTree && Matches(obj, name) && GetScreenPosition(obj) is { } position) return position;
        return null;
    }

    static bool Matches(SceneObject obj, string name)
    {
        if (name[0] != '"') return obj.PathEndsWith(name);
        return obj.Get<Text>() is { Enabled: true } text
            && text.Layout.PlainText.Contains(name.Trim('"'), StringComparison.OrdinalIgnoreCase);
    }

    /// <summary>Returns the position of an object's centre on the screen, or null if it can't be seen.</summary>
    static Vector2? GetScreenPosition(SceneObject obj)
    {
        if (obj.Area is { } area)
        {
            if (obj.FindInParents<Canvas>() == null || IsFaded(obj)) return null;
            var centre = Canvas.ToScreen(obj.ToWorld(new(area.Rect.Centre, 0)));
            return Vector2.Clamp(centre, Vector2.Zero, Screen.Size) == centre ? centre : null;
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

    void SendMouse(SDL_EventType type, Vector2 position)
    {
        var point = Screen.ToPixels(position) / window.PixelDensity;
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

    static void SendKey(Key key, bool isDown)
    {
        var e = new SDL_Event { type = (uint)(isDown ? SDL_EVENT_KEY_DOWN : SDL_EVENT_KEY_UP) };
        e.key.scancode = WindowInput.GetScancode(key);
        SDL_PushEvent(&e);
    }

    static void SendText(string text)
    {
        var e = new SDL_Event { type = (uint)SDL_EVENT_TEXT_INPUT };
        // The event is read in the next frame, so the text must stay in memory. These few bytes are never freed.
        e.text.text = (byte*)Marshal.StringToCoTaskMemUTF8(text);
        SDL_PushEvent(&e);
    }
}

/// <summary>Thrown when a step of a script fails.</summary>
public sealed class ScriptException(string message) : Exception(message);
