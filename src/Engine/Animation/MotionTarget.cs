namespace Engine;

/// <summary>A field that a motion moves, on a certain object.</summary>
sealed class MotionTarget
{
    readonly Action<float> write;

    /// <summary>Stands for a field that isn't there.</summary>
    public static readonly MotionTarget None = new(static _ => { }, 0);

    /// <summary>The value that stands for the object at rest.</summary>
    public readonly float Rest;

    MotionTarget(Action<float> write, float rest) => (this.write, Rest, Wanted, Below) = (write, rest, rest, rest);

    /// <summary>What the layers of this frame have made of it.</summary>
    public float Wanted;

    /// <summary>What the layers below the present one have made of it.</summary>
    public float Below;

    public float Value { get; private set; } = float.NaN;

    public void Write(float value)
    {
        if (value == Value) return;
        Value = value;
        write(value);
    }

    /// <summary>Writes a value even if it is the last one: others may have moved the field meanwhile.</summary>
    public void Restore(float value) => write(Value = value);

    /// <summary>Looks up what a track moves, below the object that plays it.</summary>
    public static MotionTarget Find(SceneObject root, in Motion.Track track)
    {
        var (path, field, markup) = (track.Target, track.Field, track.Markup);
        var obj = path == "." ? root : root.Find(path) ?? throw Error($"There is no object {path} below {root.Name}.");
        var (at, turn, scale) = (obj.LocalPosition, obj.LocalAngles, obj.LocalScale);
        if (obj.Area is { } area)
            switch (field)
            {
                case "x": return new(v => area.Offset = area.Offset with { X = v }, 0);
                case "y": return new(v => area.Offset = area.Offset with { Y = v }, 0);
            }
        switch (field)
        {
            case "x": return new(v => obj.LocalPosition = obj.LocalPosition with { X = at.X + v }, 0);
            case "y": return new(v => obj.LocalPosition = obj.LocalPosition with { Y = at.Y + v }, 0);
            case "z": return new(v => obj.LocalPosition = obj.LocalPosition with { Z = at.Z + v }, 0);
            case "rotation": return new(v => obj.LocalAngles = obj.LocalAngles with { Z = turn.Z + v }, 0);
            case "pitch": return new(v => obj.LocalAngles = obj.LocalAngles with { X = turn.X + v }, 0);
            case "yaw": return new(v => obj.LocalAngles = obj.LocalAngles with { Y = turn.Y + v }, 0);
            case "scale": return new(v => obj.LocalScale = scale * v, 1);
            case "scaleX": return new(v => obj.LocalScale = obj.LocalScale with { X = scale.X * v }, 1);
            case "scaleY": return new(v => obj.LocalScale = obj.LocalScale with { Y = scale.Y * v }, 1);
            case "active": return new(v => obj.Active = v > 0.5f, obj.Active ? 1 : 0);
            case "opacity" when obj.Get<Group>() is { } group: return new(v => group.Opacity = v, group.Opacity);
            case "opacity" when obj.Get<Element>() is { } element:
                return new(v => element.Colour = element.Colour.WithAlpha(v), element.Colour.A);
        }
        // "_Name" is a value of whatever material the renderer shows at the time.
        if (field.StartsWith('_') && obj.Get<Renderer>() is { } renderer)
            return new(v => { foreach (var material in renderer.Materials) material.SetFloat(field, v); }, renderer.SharedMaterials.FirstOrDefault()?.GetFloat(field) ?? 0);
        // "Class.Field" names a component's own field.
        var dot = field.IndexOf('.');
        var name = field[(dot + 1)..];
        var component = obj.Components.FirstOrDefault(c => (dot < 0 || c.GetType().Name == field[..dot]) && Settings.Find(c.GetType(), name) != null)
            ?? throw Error($"{obj.Name} has nothing named {field}.");
        var setting = Settings.Find(component.GetType(), name)!;
        return setting.Get(component) switch
        {
            float value => new(v => setting.Set(component, v), value),
            int value => new(v => setting.Set(component, (int)MathF.Round(v)), value),
            bool value => new(v => setting.Set(component, v > 0.5f), value ? 1 : 0),
            _ => throw Error($"{setting} is neither a number nor a truth value."),
        };

        TemplateException Error(string problem) => new(markup.File, markup.Line, problem);
    }
}
