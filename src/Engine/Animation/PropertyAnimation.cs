/*
 * Parses a clip into tracks and timed events that don't change during playback. AutoplayAnimation
 * resolves the tracks to targets when it is enabled, then each frame evaluates their curves and
 * sends the events that are due. A wrong element or number throws while loading, whereas a target
 * that can't be found is only logged at playback.
 */
using System.Globalization;
using Base;

namespace Engine;

/// <summary>
/// An animation of transforms, component fields and shader values, read from Bundles/Clip. Positions, rotations and scales are relative to
/// the object's original values, so that many objects can share one animation.
/// </summary>
public sealed class PropertyAnimation : IResource<PropertyAnimation>
{
    static string IResource<PropertyAnimation>.Folder => "Clip";

    static PropertyAnimation? IResource<PropertyAnimation>.Load(string path) =>
        Resources.Files.Find(path) is { } file ? new(Markup.Read(file)) : null;

    internal readonly record struct Track(string Target, string Field, Curve Curve, Markup Markup);
    internal readonly record struct TimedEvent(float Time, string Message, string? Value, Markup Markup);

    internal readonly List<Track> Tracks = [];
    internal readonly List<TimedEvent> Events = [];

    public float Length { get; }
    public bool Loops { get; }

    PropertyAnimation(Markup markup)
    {
        foreach (var element in markup.Children)
            switch (element.Name)
            {
                case "Track":
                    var keys = element.Children.Select(key => new CurveKey(ReadNumber(key, "t"), ReadNumber(key, "v"))).ToArray();
                    // Smooth unless the attribute is exactly "false"; leaving it out also gives a
                    // smooth curve.
                    var curve = element["smooth"] == "false" ? Curve.Linear(keys) : Curve.Smooth(keys);
                    Tracks.Add(new(element["target"] ?? ".", element["field"] ?? "", curve, element));
                    Length = MathF.Max(Length, keys.Length > 0 ? keys[^1].Time : 0);
                    break;
                case "Event": Events.Add(new(ReadNumber(element, "t"), element["call"] ?? "", element["value"], element)); break;
                default: throw element.Error($"A clip can't contain {element.Name}.");
            }
        // Runs after all tracks, so that it wins: with keys up to 0.8 and a length of 1, a loop
        // restarts at 1.
        if (markup["length"] != null) Length = ReadNumber(markup, "length");
        Loops = markup["loop"] == "true";
    }

    /// <summary>
    /// A missing attribute throws like a malformed one, because TryParse returns false for null.
    /// The invariant culture makes "0.5" read the same under any system language.
    /// </summary>
    static float ReadNumber(Markup element, string attribute) =>
        float.TryParse(element[attribute], CultureInfo.InvariantCulture, out var number) ? number
            : throw element.Error($"{element.Name} needs a number for {attribute}.");
}
