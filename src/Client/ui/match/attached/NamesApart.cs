using System.Numerics;
using Engine;

namespace Client;

/// <summary>
/// Keeps names and health bars readable where toys meet: none lies over another one or over the own toy. Who stands in front of him has his
/// below the feet, all others make way upwards, and who is hidden takes no room, so that no gap tells of him.
/// </summary>
[LateOrder(61)]
public sealed class NamesApart : Component
{
    /// <summary>The room of a name with its health.</summary>
    const float Width = 96, Height = 42;

    /// <summary>Who stands lower than the own toy by so much is in front of him. His name then hangs so far below his feet.</summary>
    const float InFront = 34, BelowFeet = 34;

    /// <summary>How many names are moved over each other at most, and what part of its way a name goes in a second, about.</summary>
    const int Rows = 3, Speed = 14;

    readonly Dictionary<MyCharacter, float> shifts = [];
    readonly List<Vector3> taken = [];

    public SceneObject myNames, myBars;

    protected override void LateFrame()
    {
        if (MeManager.MainCharacter is not { } own || !own.IsAlive()) return;
        taken.Clear();
        Vector3? ownName = null;
        // All have a bar, but monsters have no name.
        foreach (var bar in myBars.Children)
            if (bar.Active && Owner(bar) == own) taken.Add((ownName = bar.Position).Value);
        var ownFeet = UIUtils.WorldToUIPos(own.Obj.Position);
        foreach (var bar in myBars.Children)
        {
            if (!bar.Active || Owner(bar) is not { } toy || toy == own || !toy.IsAlive()) continue;
            var (place, feet) = (bar.Position, UIUtils.WorldToUIPos(toy.Obj.Position));
            if (ownName is { } head && feet.Y < ownFeet.Y - InFront && MathF.Abs(place.X - head.X) < Width && place.Y < head.Y + Height && place.Y > ownFeet.Y - Height / 2)
                place.Y = feet.Y - BelowFeet;
            for (var row = 0; row < Rows && Below(place) is { } other; row++) place.Y = other.Y + Height;
            taken.Add(place);
            var wish = place.Y - bar.Position.Y;
            shifts[toy] = shifts.TryGetValue(toy, out var shift) ? shift + (wish - shift) * MathF.Min(1, Speed * Time.Delta) : wish;
            Move(bar);
        }
        foreach (var name in myNames.Children) Move(name);
    }

    void Move(SceneObject element)
    {
        if (Owner(element) is { } toy && shifts.TryGetValue(toy, out var shift)) element.Position = element.Position with { Y = element.Position.Y + shift };
    }

    static MyCharacter? Owner(SceneObject element) => element.Get<AttachToCharacterUI>()?.myCharacter;

    /// <summary>One whose room a name would share.</summary>
    Vector3? Below(Vector3 place)
    {
        foreach (var other in taken)
            if (MathF.Abs(other.X - place.X) < Width && MathF.Abs(other.Y - place.Y) < Height - 1) return other;
        return null;
    }
}
