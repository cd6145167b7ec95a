namespace Engine;

/// <summary>
/// Something that can be pressed, with a look for each state. The pictures' names follow the states: "btn-blue" is "btn-blue-down"
/// while pressed.
/// </summary>
public abstract class Control : Component, INeedsArea, IPointerEnter, IPointerExit, IPointerDown, IPointerUp
{
    bool interactable = true, wasUsable = true, hadFocus;
    Sprite? normalSprite;
    Image? ringImage;
    bool prepared, looksDisabled;
    float sunkDepth;

    /// <summary>The picture that shows the states; by default the one on the object.</summary>
    public Image? Face;

    /// <summary>Lies on top while the control has the focus, and while the pointer is over it, unless that has a picture of its own.</summary>
    public Sprite? Ring;

    /// <summary>Takes the place of the usual picture while the pointer is over the control, or it has the focus.</summary>
    public Sprite? Over;

    /// <summary>Takes the place of the picture while the control can't be used. Without it the picture fades.</summary>
    public Sprite? Off;

    /// <summary>How much lower the content lies while the control is pressed.</summary>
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

    /// <summary>Whether the control answers: it and all groups above it allow it.</summary>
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

    /// <summary>Whether it can be chosen by key: only what then has a ring, so that one sees where one is.</summary>
    internal virtual bool TakesKeys => IsUsable && Ring != null;

    /// <summary>Whether a pointer could hit it: on the screen, with nothing before it.</summary>
    internal bool IsReachable
    {
        get
        {
            var middle = Canvas.ToScreen(Obj.ToWorld(new(Obj.Area!.Rect.Centre, 0)));
            return new Rect(0, 0, Screen.Size.X, Screen.Size.Y).Contains(middle) && Pointers.FindHandler<Control>(Canvas.Hit(middle)) == Obj;
        }
    }

    /// <summary>Raised when the look may have changed: pressed, released, entered, left, switched on or off.</summary>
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
        // Groups above may have changed what can be used.
        if (IsUsable != wasUsable || Focus.Current == Obj != hadFocus) Show();
    }

    protected virtual void Show()
    {
        if (Obj is not { ActiveInTree: true }) return;
        Prepare();
        wasUsable = IsUsable;
        hadFocus = Focus.Current == Obj;
        var down = IsPressed && wasUsable ? PressedVariant(NormalFace) : null;
        if (Face != null && NormalFace is { } face) Face.Sprite = CurrentSprite(face, down);
        if (looksDisabled == wasUsable)
        {
            looksDisabled = !wasUsable;
            Fade(Obj, looksDisabled);
        }
        SinkBy(down != null ? Sink : 0);
        ShowRing(Ring != null && (hadFocus || IsHovered && Over == null) && wasUsable && !IsPressed);
        StateChanged?.Invoke();
    }

    Sprite CurrentSprite(Sprite usual, Sprite? down)
    {
        if (!wasUsable) return Off ?? usual;
        if (down != null) return down;
        return (IsHovered || hadFocus) && usual == normalSprite ? Over ?? usual : usual;
    }

    void Prepare()
    {
        if (prepared) return;
        prepared = true;
        Face ??= Obj.Get<Image>();
        normalSprite = Face?.Sprite;
    }

    /// <summary>The picture while nothing happens to the control.</summary>
    protected virtual Sprite? NormalFace => normalSprite;

    /// <summary>What lies on the control looks as it does.</summary>
    void Fade(SceneObject obj, bool fade)
    {
        foreach (var component in obj.Components)
            if (component is Control && component != this) return;
        foreach (var component in obj.Components)
            if (component is Element element && (element != Face || Off == null)) element.LooksDisabled = fade;
        foreach (var child in obj.Children) Fade(child, fade);
    }

    static Sprite? PressedVariant(Sprite? sprite) =>
        sprite?.Texture.Name is { Length: > 0 } name ? Resources.FindOptional<Sprite>(name + "-down") : null;

    void SinkBy(float depth)
    {
        if (sunkDepth == depth) return;
        foreach (var child in Obj.Children)
            if (child.Area is { } area && child != ringImage?.Obj) area.AnchoredPosition += new System.Numerics.Vector2(0, sunkDepth - depth);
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
