namespace Engine;

/// <summary>An animated field of an object.</summary>
sealed class AnimationTarget
{
    readonly Action<float> write;

    /// <summary>Placeholder for a field that doesn't exist. Writing to it does nothing.</summary>
    public static readonly AnimationTarget None = new(static _ => { }, 0);

    /// <summary>The value that leaves the object as it is: 0 for an offset, 1 for a scale, otherwise the field's original value.</summary>
    public readonly float RestValue;

    AnimationTarget(Action<float> write, float rest) => (this.write, RestValue, BlendedValue, BaseValue) = (write, rest, rest, rest);

    /// <summary>The value blended from the layers processed so far in this frame.</summary>
    public float BlendedValue;

    /// <summary>The value blended from the layers below the current one.</summary>
    public float BaseValue;

    public float Value { get; private set; } = float.NaN;

    public void Write(float value)
    {
        if (value != Value) Restore(value);
    }

    /// <summary>Writes a value even if it equals the last one, because other code may have changed the field since.</summary>
    public void Restore(float value)
    {
        Value = value;
        write(value);
    }

    /// <summary>Finds the field that a track animates, on the object that plays the animation or on one of its descendants.</summary>
    public static AnimationTarget Find(SceneObject root, in PropertyAnimation.Track track)
    {
        var (path, field, markup) = (track.Target, track.Field, track.Markup);
        var obj = path == "." ? root : root.Find(path) ?? throw markup.Error($"There is no object {path} below {root.Name}.");
        return ForObject(obj, field) ?? ForMaterial(obj, field) ?? ForComponent(obj, field, markup);
    }

    static AnimationTarget? ForObject(SceneObject obj, string field)
    {
        var (position, angles, scale) = (obj.LocalPosition, obj.LocalAngles, obj.LocalScale);
        return field switch
        {
            "x" when obj.Area is { } area => new(v => area.Offset = area.Offset with { X = v }, 0),
            "y" when obj.Area is { } area => new(v => area.Offset = area.Offset with { Y = v }, 0),
            "x" => new(v => obj.LocalPosition = obj.LocalPosition with { X = position.X + v }, 0),
            "y" => new(v => obj.LocalPosition = obj.LocalPosition with { Y = position.Y + v }, 0),
            "z" => new(v => obj.LocalPosition = obj.LocalPosition with { Z = position.Z + v }, 0),
            "rotation" => new(v => obj.LocalAngles = obj.LocalAngles with { Z = angles.Z + v }, 0),
            "pitch" => new(v => obj.LocalAngles = obj.LocalAngles with { X = angles.X + v }, 0),
            "yaw" => new(v => obj.LocalAngles = obj.LocalAngles with { Y = angles.Y + v }, 0),
            "scale" => new(v => obj.LocalScale = scale * v, 1),
            "scaleX" => new(v => obj.LocalScale = obj.LocalScale with { X = scale.X * v }, 1),
            "scaleY" => new(v => obj.LocalScale = obj.LocalScale with { Y = scale.Y * v }, 1),
            "active" => new(v => obj.Active = v > 0.5f, obj.Active ? 1 : 0),
            "opacity" when obj.Get<Group>() is { } group => new(v => group.Opacity = v, group.Opacity),
            "opacity" when obj.Get<Element>() is { } element =>
                new(v => element.Colour = element.Colour.WithAlpha(v), element.Colour.A),
            _ => null,
        };
    }

    /// <summary>Finds a shader value such as "_Amount". Each write sets it on the materials that the renderer uses at that time.</summary>
    static AnimationTarget? ForMaterial(SceneObject obj, string field)
    {
        if (!field.StartsWith('_') || obj.Get<Renderer>() is not { } renderer) return null;
        return new(Write, renderer.SharedMaterial?.GetFloat(field) ?? 0);

        void Write(float value)
        {
            foreach (var material in renderer.Materials) material.SetFloat(field, value);
        }
    }

    /// <summary>
    /// Finds a field of a component. "Class.Field" names the component; "Field" means the first component that has such a field.
    /// </summary>
    static AnimationTarget ForComponent(SceneObject obj, string field, Markup markup)
    {
        var dot = field.IndexOf('.');
        var name = field[(dot + 1)..];
        var components = dot < 0 ? obj.Components : obj.Components.Where(c => c.GetType().Name == field[..dot]);
        var component = components.FirstOrDefault(c => Settings.Find(c.GetType(), name) != null)
            ?? throw markup.Error($"{obj.Name} has no field {field}.");
        var setting = Settings.Find(component.GetType(), name)!;
        return setting.Get(component) switch
        {
            float value => new(v => setting.Set(component, v), value),
            int value => new(v => setting.Set(component, (int)MathF.Round(v)), value),
            bool value => new(v => setting.Set(component, v > 0.5f), value ? 1 : 0),
            _ => throw markup.Error($"{setting} is neither a number nor a bool."),
        };
    }
}
