/*
 * Turns a clip's markup into curves and timed calls when the resource is loaded. OpenMotion
 * evaluates the curves at its own clock and writes the values through MotionTarget. The playing
 * state stays there, so several players can share one instance.
 */
using System.Globalization;
using Base;

namespace Engine;

/// <summary>
/// A motion of fields: places of elements and objects, and fields of components. Read from Bundles/Clip. Places, turns and sizes
/// are seen from where the template puts the object, so that one motion serves many.
/// </summary>
public sealed class Motion : IResource<Motion>
{
    static string IResource<Motion>.Folder => "Clip";

    static Motion? IResource<Motion>.Load(string path) => Resources.Files.Find(path) is { } file ? new(Markup.Read(file)) : null;

    /// <summary>
    /// Keeps its markup so that MotionTarget.Find can name the file and line when a target or field
    /// isn't found.
    /// </summary>
    internal readonly record struct Track(string Target, string Field, Curve Curve, Markup Markup);
    internal readonly record struct Call(float Time, string Message, string? Value);

    internal readonly List<Track> Tracks = [];
    /// <summary>
    /// In file order, which must be ascending time: OpenMotion stops at the first call that isn't
    /// due yet.
    /// </summary>
    internal readonly List<Call> Calls = [];

    public float Length { get; }
    public bool Loops { get; }

    Motion(Markup markup)
    {
        foreach (var element in markup.Children)
            switch (element.Name)
            {
                case "Track":
                    var keys = element.Children.Select(key => new CurveKey(Number(key, "t"), Number(key, "v"))).ToArray();
                    var curve = element["smooth"] == "false" ? Curve.Straight(keys) : Curve.Smooth(keys);
                    Tracks.Add(new(element["target"] ?? ".", element["field"] ?? "", curve, element));
                    // Takes the last key as the track's end. Tracks ending at 0.5 and 0.8 give
                    // 0.8.
                    Length = MathF.Max(Length, keys.Length > 0 ? keys[^1].Time : 0);
                    break;
                case "Event": Calls.Add(new(Number(element, "t"), element["call"] ?? "", element["value"])); break;
                default: throw element.Error($"A clip holds no {element.Name}.");
            }
        // Overrides the keys even if shorter; calls beyond it are then not sent.
        if (markup["length"] != null) Length = Number(markup, "length");
        Loops = markup["loop"] == "true";
    }

    static float Number(Markup element, string attribute) =>
        float.TryParse(element[attribute], CultureInfo.InvariantCulture, out var number) ? number
            : throw element.Error($"{element.Name} needs a number {attribute}.");
}
