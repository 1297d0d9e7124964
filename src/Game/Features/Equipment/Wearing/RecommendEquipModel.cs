/*
 * Passes clicks on the recommended piece and on its button to whoever has set the two callbacks,
 * both marked PutOnType.Recommend.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The one piece that would suit the hero best.</summary>
public sealed class RecommendEquipModel : ContextView<ChangeEquipItemContext>
{
    public static RecommendEquipModel? instance;

    public GUISingleButton PutOnEquip;

    /// <summary>Told when the piece or its button is clicked.</summary>
    public Action<SceneObject, PutOnType>? mOnItemBtnClicked;
    public Action<SceneObject, PutOnType>? mPutOnBtnClicked;

    protected override void OnCreated()
    {
        base.OnCreated();
        instance = this;
        PutOnEquip = Object.Find<GUISingleButton>("PutOnEquip");
        // The callback is looked up at the click, not here, so it may still be set or replaced
        // after creation.
        m_Context.m_OnItemBtnClicked = _ => mOnItemBtnClicked?.Invoke(Object, PutOnType.Recommend);
        PutOnEquip.onClick = OnRecommendItemBtnClicked;
    }

    private void OnRecommendItemBtnClicked()
    {
        // Without a listener the click ends here, and BuriedPointMgr isn't told of it either.
        if (mPutOnBtnClicked == null)
            return;
        mPutOnBtnClicked(PutOnEquip.Object, PutOnType.Recommend);
        BuriedPointMgr.BuriedPointCall(ModuleType.Equip, ModuleInstructType.EquipTabCli_EquipRecommend, true);
    }
}
