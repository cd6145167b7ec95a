using System.Numerics;
using Engine;

namespace Client;

/// <summary>The name, health bar and counter over a toy. <see cref="NameplateLayout"/> decides where they are.</summary>
sealed class Nameplate
{
    /// <summary>The health bar with its level. The offsets lead from the position of the nameplate to its lower left corner.</summary>
    const float BarWidth = 94, BarHeight = 20, BarX = -53, BarY = -33;

    /// <summary>How far the local player's energy bar extends below the health bar.</summary>
    const float EnergyHeight = 7;

    /// <summary>Distances from the position of the nameplate to the edges of the name, and to the lower edge of the counter.</summary>
    const float NameBottom = -10, NameTop = 10, CounterBottom = 12;

    /// <summary>Rate at which the elements approach their target position and opacity, per second.</summary>
    const float SmoothingRate = 8;

    AttachHpSpriteUI bar;
    Vector3 position;
    float nameWidth, nameTop, currentShift, barOpacity = 1, nameOpacity = 1;
    bool isHidden = true;

    public AttachNameUI? Name;
    public TeamStarAttachUI? Counter;

    /// <summary>How far the nameplate should be above its usual position.</summary>
    public float Shift;

    /// <summary>Whether the nameplate has a position over its toy. Otherwise it fades out, and the others ignore it.</summary>
    public bool IsVisible;

    public bool IsNameFaded => nameOpacity < 0.5f;

    /// <summary>Whether this is the nameplate of the local player's toy.</summary>
    public bool IsLocal { get; private set; }

    /// <summary>Height of the toy's feet on the screen.</summary>
    public float FeetY { get; private set; }

    /// <summary>Whether the nameplate isn't below the toy, where it might belong to another one.</summary>
    public bool IsOverToy => position.Y + Shift > FeetY;

    /// <summary>Whether the health bar is visible, or the energy bar in its place.</summary>
    public bool HasBar => IsLocal || bar is { Obj.Active: true, mySliderObj.Active: true };

    public bool IsInPlane => bar.myCharacter!.IsInPlane;

    /// <summary>Nameplates with lower values have priority.</summary>
    public float Order => IsLocal ? float.MinValue : position.Y;

    public Rect BarArea
    {
        get
        {
            var energyHeight = IsLocal ? EnergyHeight : 0;
            return new(position.X + BarX, position.Y + Shift + BarY - energyHeight, BarWidth, BarHeight + energyHeight);
        }
    }

    /// <summary>The area of the name with its counter.</summary>
    public Rect NameArea => new(position.X - nameWidth / 2, position.Y + Shift + NameBottom, nameWidth, nameTop - NameBottom);

    /// <summary>The area of the name and the health bar, without the counter.</summary>
    public Rect Area
    {
        get
        {
            var (bar, width) = (BarArea, MathF.Max(BarWidth, nameWidth));
            return new(position.X - width / 2, bar.Y, width, position.Y + Shift + NameTop - bar.Y);
        }
    }

    /// <summary>Starts a new frame, in which all elements are at their usual position again.</summary>
    public void Begin(AttachHpSpriteUI health, Vector3 usualPosition, bool isLocal)
    {
        (bar, position, IsLocal, IsVisible, Shift) = (health, usualPosition, isLocal, true, 0);
        FeetY = UIUtils.WorldToUIPos(health.myCharacter!.Obj.Position).Y;
        nameWidth = Name?.myText.PreferredSize.X ?? 0;
        nameTop = Counter.OrNull()?.mySlot is { Children.Count: > 0 } icons ? CounterBottom + icons.Area!.Size.Y : NameTop;
    }

    /// <summary>Moves and fades the elements a little further towards their target. Those that were hidden appear there.</summary>
    public void Update(bool isNameVisible)
    {
        // A nameplate that fades out stays where it is, and one that returns starts at its new position, so that neither passes other toys.
        if (IsVisible) currentShift = barOpacity < 0.01f ? Shift : Approach(currentShift, Shift);
        barOpacity = Approach(barOpacity, IsVisible ? 1 : 0);
        nameOpacity = Approach(nameOpacity, isNameVisible ? 1 : 0);
        isHidden = false;
        Apply(bar, barOpacity);
        Apply(Name, nameOpacity);
        Apply(Counter, nameOpacity);
    }

    /// <summary>Called instead while neither the name nor the health bar is shown. The counter of a knocked-out toy stays where it is.</summary>
    public void Hide()
    {
        isHidden = true;
        Apply(Counter, nameOpacity);
    }

    float Approach(float value, float target) => isHidden ? target : float.Lerp(value, target, MathF.Min(1, SmoothingRate * Time.Delta));

    void Apply(AttachToCharacterUI? element, float opacity)
    {
        if (!element.IsAlive() || !element.Obj.Active) return;
        element.Obj.Position = element.Obj.Position with { Y = element.Obj.Position.Y + currentShift };
        element.Obj.Get<Group>()?.Opacity = opacity;
    }
}
