using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Keeps the place of all spells in the world, and decorates widgets with effects out of the pool.</summary>
public static class EffectManager
{
    private const string effRootPath = "Effect/Prefabs/UI/";
    private const string NipTag = "EffectNip";

    private static SceneObject? m_nip;

    /// <summary>Casts lie below it while their casters move on. It goes with the scene.</summary>
    public static SceneObject EffectNip
    {
        get
        {
            if (m_nip == null)
                m_nip = World.FindByTag(NipTag) ?? new SceneObject(NipTag) { Tag = NipTag };
            return m_nip;
        }
    }

    /// <summary>An effect, and the widget that it decorates.</summary>
    public sealed class EffectData
    {
        public int effID;

        /// <summary>Name of the effect; without one the id tells it.</summary>
        public string effName = "";

        public Widget? effParPoint;
        public RenderQueueModifier.RenderType effRenderType;
        public Vector3 effPos;
        public Vector3 effSize = Vector3.One;
        public Quaternion effRotation = Quaternion.Identity;
    }

    public static string GetEffNameById(int effId) => effId switch
    {
        1 => "UI_fuli_liujin",
        2 => "UI_qiandao_huanrao",
        _ => "",
    };

    public static void CreateMoreEffectByEffectData(List<EffectData>? effDataList)
    {
        foreach (var data in effDataList ?? [])
            CreateSingleEffectObject(data);
    }

    /// <summary>The effect at its widget; none when there is no such effect. One that was used before keeps its order.</summary>
    public static SceneObject? CreateSingleEffectObject(EffectData? effData)
    {
        if (effData is null)
            return null;
        var name = effData.effName.Length > 0 ? effData.effName : GetEffNameById(effData.effID);
        var effect = name.Length > 0 ? EffectPool.Instance.Spawn(effRootPath + name) : null;
        if (effect == null)
            return null;
        var widget = effData.effParPoint;
        if (widget != null)
        {
            effect.SetParent(widget.Object, Keep.Nothing);
            (effect.LocalPosition, effect.LocalScale, effect.LocalRotation) =
                (effData.effPos, effData.effSize, effData.effRotation);
        }

        if (effect.GetComponent<RenderQueueModifier>() != null)
            return effect;
        effect.AddComponent<RenderQueueModifier>();
        foreach (var order in effect.GetComponentsBelow<RenderQueueModifier>(withInactive: true))
        {
            if (widget != null)
                (order.m_target, order.m_type) = (widget, effData.effRenderType);
        }

        return effect;
    }
}
