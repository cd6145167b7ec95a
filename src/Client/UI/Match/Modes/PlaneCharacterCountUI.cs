using Common;
using Engine;

namespace Client;

/// <summary>The number of characters that are still in the plane.</summary>
public sealed class PlaneCharacterCountUI : PlaneRideUI
{
    PlaneEntity? myPlaneEntity;
    int myPreCount = -1;

    [TextKey] public string myCountText = "plane_character_count";
    public Text myCurCountText;

    /// <summary>Parent of the text.</summary>
    public SceneObject myContent;

    protected override SceneObject ShownObject => myContent;
    protected override void OnRideStarted(PlaneEntity? plane) => myPlaneEntity = plane;

    protected override void EachFrame()
    {
        if (!myContent.Active || myPlaneEntity is not { CharacterList.Count: var count } || count == myPreCount) return;
        myPreCount = count;
        myCurCountText.Content = LanguageManager.Instance.FormatText(myCountText, count);
    }
}
