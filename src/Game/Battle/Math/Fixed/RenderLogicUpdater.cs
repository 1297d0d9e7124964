using Harbour.Engine;

namespace Corvane;

/// <summary>Splits the game's frames into slower logic ticks and picture ticks, and calls whoever registered for them.</summary>
public class RenderLogicUpdater : Component
{
    private static readonly Lock syncRoot = new();

    private Action<float>? logicUpdateFuncPtr;
    private Action<float>? lateLogicUpdateFuncPtr;
    private Action<float>? renderUpdateFuncPtr;
    private Action<float>? frameFactorFun;

    /// <summary>Milliseconds until the next tick; below zero when one is overdue.</summary>
    private float logicFrameDelta = CorvaneRegularValue.LogicFrameDeltaFinal;
    private float renderFrameDelta = CorvaneRegularValue.RenderFrameDeltaFinal;
    private float mFrameFactor = 1;

    public uint renderFrameCount { get; private set; }

    public uint logicFrameCount { get; private set; }

    /// <summary>The one updater, or none while nobody has asked for it.</summary>
    internal static RenderLogicUpdater? instance { get; private set; }

    /// <summary>The one updater, made when first asked for.</summary>
    public static RenderLogicUpdater GetClone()
    {
        lock (syncRoot)
        {
            if (instance == null)
            {
                instance = new SceneObject(nameof(RenderLogicUpdater)).AddComponent<RenderLogicUpdater>();
                instance.Object.KeepAcrossScenes();
            }

            return instance;
        }
    }

    public static void CleanClone()
    {
        lock (syncRoot)
            instance = null;
    }

    public void RegisterToLogicUpdate(Action<float> callback) => logicUpdateFuncPtr += callback;

    public void UnRegisterToLogicUpdate(Action<float> callback) => logicUpdateFuncPtr -= callback;

    public void RegisterToRenderUpdate(Action<float> callback) => renderUpdateFuncPtr += callback;

    public void UnRegisterToRenderUpdate(Action<float> callback) => renderUpdateFuncPtr -= callback;

    public void RegisterToLaterUpdate(Action<float> callback) => lateLogicUpdateFuncPtr += callback;

    public void UnRegisterToLaterUpdate(Action<float> callback) => lateLogicUpdateFuncPtr -= callback;

    public void RegisterFactorUpdate(Action<float> callback) => frameFactorFun += callback;

    public void UnRegisterFactorUpdate(Action<float> callback) => frameFactorFun -= callback;

    /// <summary>Makes ticks come faster or slower.</summary>
    public void SetFactor(float frameFactor)
    {
        mFrameFactor = frameFactor;
        frameFactorFun?.Invoke(frameFactor);
    }

    protected override void OnFrame() => Advance(Time.Delta * 1000);

    protected override void OnDestroyed() => CleanClone();

    /// <summary>Each kind of tick comes at most once a frame; what is overdue follows on the next ones.</summary>
    internal void Advance(float milliseconds)
    {
        var step = milliseconds * mFrameFactor;
        logicFrameDelta -= step;
        var logicTicked = logicFrameDelta <= CorvaneRegularValue.EPSINON;
        if (logicTicked)
        {
            logicUpdateFuncPtr?.Invoke(logicFrameDelta);
            logicFrameCount++;
            logicFrameDelta += CorvaneRegularValue.LogicFrameDeltaFinal;
        }

        renderFrameDelta -= step;
        if (renderFrameDelta <= CorvaneRegularValue.EPSINON)
        {
            renderUpdateFuncPtr?.Invoke(renderFrameDelta);
            renderFrameCount++;
            renderFrameDelta += CorvaneRegularValue.RenderFrameDeltaFinal;
        }

        if (logicTicked)
            lateLogicUpdateFuncPtr?.Invoke(logicFrameDelta);
    }
}

/// <summary>A component that follows logic ticks from <see cref="Init"/> until it is destroyed.</summary>
public abstract class BattleLogicGameObjectBase : Component
{
    public virtual void Init()
    {
        if (RenderLogicUpdater.instance != null)
            RenderLogicUpdater.instance.RegisterToLogicUpdate(LogicUpdate);
    }

    protected virtual void LogicUpdate(float delta) { }

    protected override void OnDestroyed()
    {
        if (RenderLogicUpdater.instance != null)
            RenderLogicUpdater.instance.UnRegisterToLogicUpdate(LogicUpdate);
    }
}

/// <summary>An object that follows logic ticks from <see cref="Init"/> to <see cref="Destory"/>.</summary>
public abstract class BattleLogicObjectBase
{
    public virtual void Init()
    {
        if (RenderLogicUpdater.instance != null)
            RenderLogicUpdater.instance.RegisterToLogicUpdate(LogicUpdate);
    }

    protected virtual void LogicUpdate(float delta) { }

    public virtual void Destory()
    {
        if (RenderLogicUpdater.instance != null)
            RenderLogicUpdater.instance.UnRegisterToLogicUpdate(LogicUpdate);
    }
}

/// <summary>A component that follows picture ticks from <see cref="Init"/> until it is destroyed.</summary>
public abstract class BattleRenderGameObjectBase : Component
{
    public virtual void Init() => RenderLogicUpdater.GetClone().RegisterToRenderUpdate(RenderUpdate);

    protected virtual void RenderUpdate(float delta) { }

    protected override void OnDestroyed()
    {
        if (RenderLogicUpdater.instance != null)
            RenderLogicUpdater.instance.UnRegisterToRenderUpdate(RenderUpdate);
    }
}

/// <summary>An object that follows picture ticks from <see cref="Init"/> to <see cref="Destory"/>.</summary>
public abstract class BattleRenderObjectBase
{
    public virtual void Init()
    {
        if (RenderLogicUpdater.instance != null)
            RenderLogicUpdater.instance.RegisterToRenderUpdate(RenderUpdate);
    }

    protected virtual void RenderUpdate(float delta) { }

    public virtual void Destory()
    {
        if (RenderLogicUpdater.instance != null)
            RenderLogicUpdater.instance.UnRegisterToRenderUpdate(RenderUpdate);
    }
}
