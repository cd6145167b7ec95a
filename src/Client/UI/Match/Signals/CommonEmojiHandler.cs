/*
 * Keeps one button per recently used ID, in the order of the player's list. Refresh reuses the
 * buttons it already has, lets CreateItem build missing ones by reward type, and destroys those no
 * longer listed.
 */
using Common;
using Engine;

namespace Client;

/// <summary>The emotions and gestures that the player has used recently, the latest first.</summary>
public sealed class CommonEmojiHandler : Component
{
    Dictionary<int, SceneObject> myEmojiDict = [];

    public EmotionPanel myPanel;
    public SceneObject myEmotionItemPrefab, myExtraAnimationPrefab, mySlot;

    public void Refresh()
    {
        var oldItems = myEmojiDict;
        myEmojiDict = [];
        foreach (var id in MeManager.MainPlayer!.CommonEmojiIds)
        {
            if ((oldItems.GetValueOrDefault(id) ?? CreateItem(id)) is not { } item) continue;
            // The count so far is the next position, so skipped IDs leave no gap. If the list
            // changes from 5, 8 to 9, 5, then 9 is created at 0, 5 moves to 1 and 8 is destroyed
            // below.
            item.SiblingIndex = myEmojiDict.Count;
            myEmojiDict[id] = item;
        }
        foreach (var (id, item) in oldItems)
            if (!myEmojiDict.ContainsKey(id)) item.Destroy();
    }

    SceneObject? CreateItem(int id)
    {
        switch (RewardInfo.Find(id)?.RewardType)
        {
            case RewardType.Emotion:
                var emotion = myEmotionItemPrefab.Copy<EmotionItem>(mySlot);
                emotion.Init(id, myPanel);
                return emotion.Obj;
            case RewardType.ExtraAnimation:
                var gesture = myExtraAnimationPrefab.Copy<ExtraAnimationItem>(mySlot);
                gesture.Init(id, myPanel);
                return gesture.Obj;
            default:
                LogUtils.Error($"CommonEmojiHandler ---------------- error emoji id: {id}");
                return null;
        }
    }
}
