using Engine;

namespace Client;

/// <summary>
/// Dims the lobby but for the chest, which is then the only thing that the player can touch: the first chest is opened so. The chest stands
/// on a layer of its own meanwhile, which a camera of the window's own shows above the dimmed picture.
/// </summary>
public sealed class ForceClickChestPanel : Component
{
    const string Layer = "Top";

    /// <summary>Lies over the chest.</summary>
    public Button myChestBtn;
    public Camera myTopCamera;

    /// <summary>Beckons from the chest.</summary>
    public SceneObject? myEffectPrefab;

    readonly Dictionary<SceneObject, int> myRenderers = [];
    SceneObject? myEffect;

    public static void Popup() => WindowManager.Open<ForceClickChestPanel>();

    protected override void WhenCreated() => myChestBtn.Clicked += Open;

    /// <summary>The window may have to wait for others. Until then the chest stays where it is.</summary>
    protected override void WhenEnabled()
    {
        if (PlayerChestModel.Instance is not { } chest) return;
        foreach (var renderer in chest.Obj.FindAllInChildren<Renderer>(inactiveToo: true))
        {
            myRenderers.TryAdd(renderer.Obj, renderer.Obj.LayerNumber);
            renderer.Obj.Layer = Layer;
        }
        myEffect = myEffectPrefab?.Copy(chest.Obj);
        Follow();
    }

    /// <summary>The screen may get another shape meanwhile.</summary>
    protected override void LateFrame() => Follow();

    void Follow()
    {
        if (PlayerChestModel.Instance is not { } chest || Camera.Main is not { } eye) return;
        CopyView(eye);
        myChestBtn.Obj.Position = UIUtils.WorldToUIPos(chest.Obj.ToWorld(new(0, 0.5f, 0)));
    }

    /// <summary>Lets the window's camera see the chest, and nothing else, where another camera sees it.</summary>
    void CopyView(Camera eye)
    {
        myTopCamera.CopyFrom(eye);
        (myTopCamera.Layers, myTopCamera.Background) = (Layers.Mask(Layer), Base.Colour.Clear);
        // A picture doesn't show more on a higher screen, as the screen itself does.
        var reach = MathF.Tan(float.DegreesToRadians(eye.FieldOfView / 2)) * Screen.Height / Screen.MinHeight;
        myTopCamera.FieldOfView = float.RadiansToDegrees(2 * MathF.Atan(reach));
        (myTopCamera.Obj.Position, myTopCamera.Obj.Rotation) = (eye.Obj.Position, eye.Obj.Rotation);
    }

    protected override void WhenDisabled()
    {
        foreach (var (obj, layer) in myRenderers)
            if (obj.IsAlive()) obj.LayerNumber = layer;
        myRenderers.Clear();
        if (myEffect.IsAlive()) myEffect.Destroy();
    }

    void Open()
    {
        PlayerChestModel.Instance?.myOpenBtn.FireClick();
        WindowManager.Instance.Close(Obj);
    }
}
