using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>The mini map: an image of the map with points, which managers add and remove.</summary>
[StartOrder(HudOrder.Map)]
public sealed class MiniMapUI : GameUIBase
{
    readonly List<MiniMapPoint> myPtList = [], myDynamicPtList = [];
    Vector3 myPtScale = Vector3.One;
    int myIndex;
    bool myDirty;

    /// <summary>The image of the map, which is also the parent of all points.</summary>
    public RawImage myMiniMapImage;

    public static MiniMapUI? Instance { get; private set; }

    /// <summary>Units on the image per unit of the world.</summary>
    public float myScale { get; private set; }

    /// <summary>All points in drawing order, lowest first. New points are sorted in by the next <see cref="LateFrame"/>.</summary>
    public IReadOnlyList<MiniMapPoint> PtList => myPtList;

    MiniMapInfo Info => MyGame.Instance!.myMiniMapInfo;
    Area MapArea => myMiniMapImage.Obj.Area!;

    protected override void WhenCreated() => Instance = this;

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    public override void Init()
    {
        base.Init();
        HideMiniMap();
        var game = MeManager.MainGame!;
        if (game.Info.Map is { } map) Info.InitFromMap(map, MapArea.Size);
        if (!Info.myEnable) return;
        // Fit the frame to the size of the map.
        Obj.Area!.Resize(Obj.Area.Size - MapArea.Size + Info.myImageSize);
        (MapArea.Width, MapArea.Height) = (Info.myImageSize.X, Info.myImageSize.Y);
        myMiniMapImage.Texture = ResourceManager.LoadTexture(Info.myMiniMapImage);
        myScale = MapArea.Width / Info.myRealMapSize;

        var camera = FollowCameraController.Instance;
        if (camera is { myInit: false }) this.Listen(camera, nameof(camera.OnInit), CameraControllerInitHandler);
        else CameraControllerInitHandler();
        if (game.Started) ShowMiniMap();
        this.Listen(game, nameof(game.OnGameStart), ShowMiniMap);
    }

    /// <summary>Rotates the map so that its top is in the direction of the camera. It doesn't follow later camera rotations.</summary>
    void CameraControllerInitHandler()
    {
        if (FollowCameraController.Instance is not { } camera) return;
        this.StopListening(camera);
        myMiniMapImage.Obj.LocalAngles = new(0, 0, camera.mySetting.yaw);
    }

    public void ShowMiniMap()
    {
        if (Info.myEnable) Show(true);
    }

    public void HideMiniMap() => Show(false);

    void Show(bool isVisible)
    {
        Obj.Active = isVisible;
        for (var parent = Obj.Parent; parent != null; parent = parent.Parent)
            if (parent.Get<FreeSizeBase>() is { } frame)
            {
                frame.ResizeTree();
                return;
            }
    }

    // ---- points

    public void AddPoint(MiniMapPoint point)
    {
        (point.Obj.Parent, point.Obj.LocalScale) = (myMiniMapImage.Obj, myPtScale);
        point.Index = myIndex++;
        myPtList.Add(point);
        if (!point.myStatic) myDynamicPtList.Add(point);
        myDirty = true;
    }

    public void RemovePoint(MiniMapPoint point)
    {
        myPtList.Remove(point);
        myDynamicPtList.Remove(point);
        point.Obj.Destroy();
        myDirty = true;
    }

    /// <summary>Removes the first point of a type that matches a predicate, if there is one.</summary>
    public void RemovePoint<T>(Predicate<T> predicate) where T : MiniMapPoint
    {
        if (myPtList.Find(point => point is T found && predicate(found)) is { } old) RemovePoint(old);
    }

    public void RefreshState() => myPtList.ForEach(static point => point.Refresh());

    public void SetPtScale(Vector3 scale)
    {
        myPtScale = scale;
        foreach (var point in myPtList) point.Obj.LocalScale = scale;
    }

    // ---- conversion from the world to the map image

    /// <summary>Returns the position on the map image, relative to its centre.</summary>
    public Vector3 TransformWorldPos(Vector3 worldPosition)
    {
        var position = (worldPosition - Info.myBottomLeftPos) * myScale;
        return new(position.X - MapArea.Width / 2, position.Z - MapArea.Height / 2, 0);
    }

    public static Quaternion TransformWorldRot(Quaternion worldRotation) =>
        worldRotation == Quaternion.Identity ? worldRotation : Space.Rotation(0, 0, -Space.ToEulerAngles(worldRotation).Y);

    public Vector3 TransformWorldPosToMiniMapWorldPos(Vector3 worldPosition) =>
        myMiniMapImage.Obj.ToWorld(TransformWorldPos(worldPosition));

    public static int ComparePoint(MiniMapPoint a, MiniMapPoint b) => (a.myPrioroity, a.Index).CompareTo((b.myPrioroity, b.Index));

    // In the late update, because all objects have moved by then.
    protected override void LateFrame()
    {
        if (!myDirty)
        {
            foreach (var point in myDynamicPtList) Place(point);
            return;
        }
        myDirty = false;
        myPtList.Sort(ComparePoint);
        for (var i = 0; i < myPtList.Count; i++)
        {
            Place(myPtList[i]);
            myPtList[i].Obj.SiblingIndex = i;
        }
    }

    void Place(MiniMapPoint point)
    {
        var isVisible = point.CanShow();
        point.Obj.Active = isVisible;
        if (!isVisible) return;
        point.Obj.LocalPosition = TransformWorldPos(point.GetRealWorldPos());
        point.Obj.LocalRotation = TransformWorldRot(point.GetRealWorldRot());
    }
}
