using Engine;

namespace Client;

/// <summary>
/// Window that dims everything in the lobby except the chest, so that the player opens their first chest. While it is open, the chest is in
/// a separate layer, which a camera of the window draws above the dimmed lobby.
/// </summary>
public sealed class ForceClickChestPanel : Component
{
    const string Layer = "Top";

    /// <summary>Button in front of the chest.</summary>
    public Button myChestBtn;
    public Camera myTopCamera;

    /// <summary>Effect that draws attention to the chest.</summary>
    public SceneObject? myEffectPrefab;

    readonly Dictionary<SceneObject, int> myRenderers = [];
    SceneObject? myEffect;

    public static void Popup() => WindowManager.Open<ForceClickChestPanel>();

    protected override void WhenCreated() => myChestBtn.Clicked += Open;

    /// <summary>Moves the chest to its layer, which must not happen while the window is still queued.</summary>
    protected override void WhenEnabled()
    {
        if (PlayerChestModel.Instance is not { } chest) return;
        foreach (var renderer in chest.Obj.FindAllInChildren<Renderer>(includeInactive: true))
        {
            myRenderers.TryAdd(renderer.Obj, renderer.Obj.LayerNumber);
            renderer.Obj.Layer = Layer;
        }
        myEffect = myEffectPrefab?.Copy(chest.Obj);
        UpdateView();
    }

    /// <summary>Updates the view in each frame, because the window of the game may be resized.</summary>
    protected override void LateFrame() => UpdateView();

    void UpdateView()
    {
        if (PlayerChestModel.Instance is not { } chest || Camera.Main is not { } mainCamera) return;
        CopyView(mainCamera);
        myChestBtn.Obj.Position = UIUtils.WorldToUIPos(chest.Obj.ToWorld(new(0, 0.5f, 0)));
    }

    /// <summary>Gives the window's camera the same view as another camera, but shows only the chest.</summary>
    void CopyView(Camera source)
    {
        myTopCamera.CopyFrom(source);
        (myTopCamera.Layers, myTopCamera.Background) = (Layers.Mask(Layer), Base.Colour.Clear);
        // On a taller screen, the main camera shows more, but a camera that draws into a texture doesn't. Widen its view to match.
        var halfHeight = MathF.Tan(float.DegreesToRadians(source.FieldOfView / 2)) * Screen.Height / Screen.MinHeight;
        myTopCamera.FieldOfView = float.RadiansToDegrees(2 * MathF.Atan(halfHeight));
        (myTopCamera.Obj.Position, myTopCamera.Obj.Rotation) = (source.Obj.Position, source.Obj.Rotation);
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
