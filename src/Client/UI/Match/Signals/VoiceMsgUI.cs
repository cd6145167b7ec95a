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

    /// <summary>A template with a <see cref="VoiceMsgItem"/>.</summary>
    public SceneObject ItemPrefab;
    public SceneObject ItemSlot;

    public override void Init()
    {
        base.Init();
        HideMsgList();
        myBtn.Clicked += () => MsgList.Active = !MsgList.Active;
        var types = MeManager.MainGame!.Info.VoiceMsgList;
        foreach (var type in types)
        {
            var item = ItemPrefab.Copy<VoiceMsgItem>(ItemSlot);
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
