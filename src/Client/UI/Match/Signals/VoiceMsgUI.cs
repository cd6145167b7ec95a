using Common;
using Engine;

namespace Client;

/// <summary>
/// The voice messages that a mode offers. A click on the button opens or closes the list, and choosing a message closes it.
/// </summary>
public sealed class VoiceMsgUI : GameUIBase
{
    public Button myBtn;
    public SceneObject MsgList;

    /// <summary>The calls for which there is a template.</summary>
    public List<VoiceMsgType> ItemType = [];

    /// <summary>Templates with a <see cref="VoiceMsgItem"/> for the calls in <see cref="ItemType"/>, in the same order.</summary>
    public List<SceneObject> ItemPrefab = [];
    public SceneObject ItemSlot;

    /// <summary>
    /// The background of the list. Its height is <see cref="ItemHeight"/> for each call, plus <see cref="AdditionHeight"/>. Not needed if a
    /// layout already fits it to the calls.
    /// </summary>
    public SceneObject? Bg1;
    public float ItemHeight = 57, AdditionHeight = 10;

    public override void Init()
    {
        base.Init();
        HideMsgList();
        myBtn.Clicked += () => MsgList.Active = !MsgList.Active;
        var types = MeManager.MainGame!.Info.VoiceMsgList;
        Bg1?.Area!.Height = types.Count * ItemHeight + AdditionHeight;
        foreach (var type in types)
        {
            if (ItemPrefab.ElementAtOrDefault(ItemType.IndexOf(type)) is not { } template) continue;
            var item = template.Copy<VoiceMsgItem>(ItemSlot);
            item.Init(type, split: type != types[^1]);
            item.OnItemClick += OnItemClick;
        }
    }

    void OnItemClick(VoiceMsgType type)
    {
        OperVoiceMsg.DoOperation(type);
        HideMsgList();
    }

    public void HideMsgList() => MsgList.Active = false;
    public void ShowMsgList() => MsgList.Active = true;
}
