namespace Engine;

/// <summary>
/// Base class for elements that can be pressed, with a sprite for each state. The sprite for
/// the pressed state is found by its name: "btn-blue-down" for "btn-blue".
/// </summary>
public abstract class Control : Component, INeedsArea, IPointerEnter, IPointerExit, IPointerDown, IPointerUp
{
    bool interactable = true, wasUsable = true, hadFocus;
    Sprite? normalSprite;
    Image? ringImage;
    bool isPrepared, looksDisabled;
    float sunkDepth;

    /// <summary>The image that shows the state. If null, the image on the object is used.</summary>
    public Image? Face;

    /// <summary>
    /// Outline that is shown while the control has the focus and, unless <see cref="Over"/> is set, while the pointer is over it.
    /// </summary>
    public Sprite? Ring;

    /// <summary>Replaces the normal sprite while the pointer is over the control or the control has the focus.</summary>
    public Sprite? Over;

    /// <summary>Replaces the sprite while the control can't be used. Without it, the sprite fades like the rest of the control.</summary>
    public Sprite? Off;

    /// <summary>How far the content moves down while the control is pressed.</summary>
    public float Sink = 5;

    [Setting]
    public bool Interactable
    {
        get => interactable;
        set
        {
            interactable = value;
            Show();
        }
    }

    /// <summary>Whether the control can be used: neither it nor any group that contains it is disabled.</summary>
    public bool IsUsable
    {
        get
        {
            if (!interactable) return false;
            for (var o = Obj; o != null; o = o.Parent)
                if (o.Get<Group>() is { Enabled: true, Interactable: false }) return false;
            return true;
        }
    }

    public bool IsPressed { get; private set; }
    public bool IsHovered { get; private set; }

    /// <summary>Whether the control can get the focus by keyboard. It needs a ring, so that the player can see the focus.</summary>
    internal virtual bool TakesKeys => IsUsable && Ring != null;

    /// <summary>Whether a pointer could hit the control: it is on the screen and nothing covers it.</summary>
    internal bool IsReachable
    {
        get
        {
            var middle = Canvas.ToScreen(Obj.ToWorld(new(Obj.Area!.Rect.Centre, 0)));
            return new Rect(0, 0, Screen.Size.X, Screen.Size.Y).Contains(middle)
                && Pointers.FindHandler<Control>(Canvas.Hit(middle)) == Obj;
        }
    }

    /// <summary>Raised when the control may look different: pressed, released, entered, left, enabled or disabled.</summary>
    public event Action? StateChanged;

    public virtual void PointerEntered(PointerEvent pointer)
    {
        IsHovered = true;
        Show();
    }

    public virtual void PointerExited(PointerEvent pointer)
    {
        IsHovered = false;
        Show();
    }

    public virtual void PointerPressed(PointerEvent pointer)
    {
        if (pointer.Button != 0 || !IsUsable) return;
        IsPressed = true;
        Show();
    }

    public virtual void PointerReleased(PointerEvent pointer)
    {
        IsPressed = false;
        Show();
    }

    protected internal override void WhenEnabled() => Show();

    protected internal override void WhenDisabled()
    {
        IsPressed = IsHovered = false;
        if (Focus.Current == Obj) Focus.Set(null);
        Show();
    }

    protected internal override void LateFrame()
    {
        // A group that contains the control may have been enabled or disabled, or the focus may have moved.
        if (IsUsable != wasUsable || Focus.Current == Obj != hadFocus) Show();
    }

    protected virtual void Show()
    {
        if (Obj is not { ActiveInTree: true }) return;
        Prepare();
        wasUsable = IsUsable;
        hadFocus = Focus.Current == Obj;
        var pressedFace = IsPressed && wasUsable ? FindPressedSprite(NormalFace) : null;
        if (Face != null && NormalFace is { } face) Face.Sprite = GetCurrentSprite(face, pressedFace);
        if (looksDisabled == wasUsable)
        {
            looksDisabled = !wasUsable;
            Fade(Obj, looksDisabled);
        }
        SetSinkDepth(pressedFace != null ? Sink : 0);
        ShowRing(Ring != null && (hadFocus || IsHovered && Over == null) && wasUsable && !IsPressed);
        StateChanged?.Invoke();
    }

    Sprite GetCurrentSprite(Sprite normal, Sprite? pressed)
    {
        if (!wasUsable) return Off ?? normal;
        if (pressed != null) return pressed;
        return (IsHovered || hadFocus) && normal == normalSprite ? Over ?? normal : normal;
    }

    void Prepare()
    {
        if (isPrepared) return;
        isPrepared = true;
        Face ??= Obj.Get<Image>();
        normalSprite = Face?.Sprite;
    }

    protected virtual Sprite? NormalFace => normalSprite;

    /// <summary>Makes the control's elements look disabled or enabled, but not other controls within it.</summary>
    void Fade(SceneObject obj, bool fade)
    {
        foreach (var component in obj.Components)
            if (component is Control && component != this) return;
        foreach (var component in obj.Components)
            if (component is Element element && (element != Face || Off == null)) element.LooksDisabled = fade;
        foreach (var child in obj.Children) Fade(child, fade);
    }

    static Sprite? FindPressedSprite(Sprite? sprite) =>
        sprite?.Texture.Name is { Length: > 0 } name ? Resources.FindOptional<Sprite>(name + "-down") : null;

    void SetSinkDepth(float depth)
    {
        if (sunkDepth == depth) return;
        foreach (var child in Obj.Children)
            if (child.Area is { } area && child != ringImage?.Obj)
                area.AnchoredPosition += new System.Numerics.Vector2(0, sunkDepth - depth);
        sunkDepth = depth;
    }

    void ShowRing(bool show)
    {
        if (ringImage == null && !show) return;
        if (ringImage == null)
        {
            var obj = new SceneObject("Ring", Obj);
            ringImage = obj.Add<Image>();
            ringImage.Sprite = Ring;
            ringImage.Target = false;
            obj.Add<LayoutItem>().Ignore = true;
            obj.Area!.Stretch();
            obj.SiblingIndex = 0;
        }
        ringImage.Obj.Active = show;
    }
}
