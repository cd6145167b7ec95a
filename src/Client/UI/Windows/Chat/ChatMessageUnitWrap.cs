using Common;
using Engine;

namespace Client;

/// <summary>A row of the chat, with one layout for the player's own messages and another for everyone else's.</summary>
public sealed class ChatMessageUnitWrap : Component
{
    /// <summary>The layouts for the player's own messages and for all others, in this order.</summary>
    public List<ChatMessageUnit> myUnits;

    /// <summary>The container, which is resized to fit the visible layout.</summary>
    public FreeSizeWrap myWrap;

    public void Fill(ChatMessageInfo info)
    {
        var layoutIndex = info.PlayerId == MeManager.MainPlayer?.Id ? 0 : 1;
        for (var i = 0; i < myUnits.Count; i++) myUnits[i].Obj.Active = i == layoutIndex;
        myWrap.myChild = myUnits[layoutIndex].Obj;
        myUnits[layoutIndex].Fill(info);
        myWrap.ResizeTree();
    }
}
