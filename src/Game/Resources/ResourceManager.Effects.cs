/*
 * Takes an effect from EffectPool, hangs it on an object and points its RenderQueueModifier at
 * that object's Sprite, which settles the drawing order.
 */
using Harbour.Engine;

namespace Harbour.Game;

public sealed partial class ResourceManager
{
    /// <summary>Plays an effect before or behind the picture on an object. None when there is no such effect.</summary>
    public SceneObject? LoadUiEffect(string effectName, SceneObject parentObj, RenderQueueModifier.RenderType type, string path)
    {
        if (effectName is "" or "null")
            return null;
        var effect = EffectPool.Instance.Spawn(path + "/" + effectName);
        if (effect == null)
        {
            GameDebug.LogError($"未在路径</color=yellow>{path}\\{effectName}</color>找到特效资源", DebugLevel.None);
            return null;
        }

        effect.SetParent(parentObj, Keep.Nothing);
        effect.Active = true;
        // A reused instance may still carry its modifier, so one is added only if missing. Without
        // a Sprite, target and type stay unchanged and the effect is returned all the same.
        var order = effect.GetOrAddComponent<RenderQueueModifier>();
        if (parentObj.GetComponent<Sprite>() is { } picture)
            (order.m_target, order.m_type) = (picture, type);
        else
            GameDebug.Log(parentObj.Name + "目标点上没有图片组件", DebugLevel.None);
        return effect;
    }
}
