using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Hides its object some time after each showing. Bosses enter with one.</summary>
public sealed class Effect_LifeCycle : EffectBase
{
    public delegate void OnDestroyEff();

    private const int BossEntrance = 1;

    /// <summary>Hears that it has ended for good.</summary>
    [NotContent] public OnDestroyEff? OnDesEff;

    /// <summary>Ends for good instead of hiding.</summary>
    public bool isDestroy;

    /// <summary>Seconds.</summary>
    public float cycle = 1;
    public float timer;

    /// <summary>1 for a boss's entrance, during which the battle waits.</summary>
    public int type;

    public bool isShow { get; set; }

    public override void LogicUpdate()
    {
        if (!isShow || (timer -= logicDeltaTime) > 0)
            return;
        (isShow, timer) = (false, cycle);
        Object.Active = false;
        if (isDestroy)
        {
            OnDesEff?.Invoke();
            End();
        }

        if (type != BossEntrance)
            return;
        GameLibrary.isBossChuChang = false;
        PictureSetting.Apply();
    }

    protected override void OnCreated()
    {
        if (GetComponent<SoundSource>() is { } source)
            source.Mute = GameSetting.isSoundMute;
    }

    protected override void OnEnabled() => (isShow, timer) = (true, cycle);
}
