using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Leads through the waves of a defended camp: lets the player choose a skill, then counts until the next wave, and sends it.
/// </summary>
public sealed class UITowerDefenceBattleMgr : CHandleBase, IUITowerDefenceBattleCall
{
    private const int ChoiceSeconds = 10;

    /// <summary>So long before a wave one sees where it will come from.</summary>
    private const int NoticeSeconds = 5;

    private static UITowerDefenceBattleMgr? instance;

    /// <summary>A skill was chosen: gets it, and the name of its picture.</summary>
    public Action<TDNewSkillType, string>? OnChooseSkillOver;

    private Routine? countdownRoutine;

    /// <summary>While a player chooses nothing else happens.</summary>
    private IDisposable? rest;
    private int nextWave;

    private UITowerDefenceBattleMgr(CHandleMgr mgr) : base(mgr)
    {
    }

    public static UITowerDefenceBattleMgr Instance => instance ??= new UITowerDefenceBattleMgr(CHandleMgr.GetSingle());

    /// <summary>The open panel; none before the first camp.</summary>
    public UITowerDefenceBattleCall? view { get; private set; }

    /// <summary>Seconds until the next wave.</summary>
    public float time { get; private set; }

    private bool IsWatched => view?.gameObject != null && CharacterManager.IsSteered;

    /// <summary>Whoever hasn't held this camp yet reads in peace. On auto, and where nobody looks, nothing waits.</summary>
    private bool HasTime => IsWatched && !GameLibrary.LevelIsPass(GameLibrary.dungeonId);

    /// <summary>Opens the choice. Who doesn't choose in time gets any of the three.</summary>
    /// <param name="isAsked">The player sees it.</param>
    public void Enter(bool isAsked = true)
    {
        view?.Exit();
        view = null;
        if (!isAsked)
        {
            AwaitChoice(ChoiceSeconds);
            return;
        }

        view = new UITowerDefenceBattleCall(this);
        if (IsWatched)
            rest ??= Time.Pause();
        AwaitChoice(ChoiceSeconds);
        view.ShowOffers(SceneTowerDefence.Offered);
        view.ShowFoes(SceneTowerDefence.instance.Alive()?.Coming ?? []);
        view.ShowGuarded(SceneTowerDefence.instance.Alive()?.sceneNode?.camp_icon);
    }

    /// <summary>A wave has come; the next one follows after so many seconds.</summary>
    public void RefreshWave(int seconds, int wave, int maxWave)
    {
        nextWave = wave + 1;
        var isLast = wave >= maxWave;
        view?.ShowWaves();
        view?.SetWaveId(wave, maxWave);
        view?.ShowWarning(isLast ? -1 : wave);
        ShowTime(seconds, isLast);
        Count(seconds, left =>
        {
            if (left >= 0)
                ShowTime(left, isLast);
            else
                TimeToNextWave();
            if (left == NoticeSeconds && SceneTowerDefence.instance.Alive() is { } scene)
                scene.PointOut(nextWave);
        });
    }

    /// <summary>Nobody is left: the next wave comes now.</summary>
    public void RechargeTime()
    {
        StopCounting();
        TimeToNextWave();
    }

    public void Exit()
    {
        view?.Exit();
        StopCounting();
        GoOn();
    }

    public void OnClickTowerImmunity(SceneObject? go) => Choose(go, TDNewSkillType.TowerImmunity);

    public void OnClickMonstersDizziness(SceneObject? go) => Choose(go, TDNewSkillType.MonstersDizziness);

    public void OnClickHeroAttackUp(SceneObject? go) => Choose(go, TDNewSkillType.HeroAttackUp);

    private void AwaitChoice(int seconds)
    {
        Count(seconds, left =>
        {
            if (left >= 0)
                ShowChoiceTime(left);
            else if (HasTime)
                AwaitChoice(1);
            else
                Choose((TDNewSkillType)Chance.Range(0, 3));
        }, isReal: true);
        ShowChoiceTime(seconds);
    }

    private void ShowChoiceTime(int seconds)
    {
        if (HasTime)
            view?.HideRandomNewSkillTime();
        else
            view?.SetRandomNewSkillTime(seconds);
    }

    private void Choose(SceneObject? button, TDNewSkillType skill)
    {
        if (button != null)
            Choose(skill);
    }

    internal void Choose(TDNewSkillType skill)
    {
        StopCounting();
        GoOn();
        var icon = view?.ButtonOf(skill).Alive()?.Find("IconSprite").Alive()?.GetComponent<Sprite>();
        OnChooseSkillOver?.Invoke(skill, icon.Alive()?.SpriteName ?? "");
        view?.Hide();
    }

    private void GoOn()
    {
        rest?.Dispose();
        rest = null;
    }

    private void ShowTime(int seconds, bool isLast)
    {
        time = seconds;
        if (isLast)
            view?.HideLastTime();
        else
            view?.SetLastTime(seconds);
    }

    private void TimeToNextWave()
    {
        if (SceneTowerDefence.instance.Alive() is { } scene && nextWave <= scene.maxWaveId)
            scene.StartWave(nextWave);
    }

    /// <summary>Tells each second that is left, and -1 when the time is over. It rests while the game does, unless it is real time.</summary>
    private void Count(int seconds, Action<int> tell, bool isReal = false)
    {
        StopCounting();
        countdownRoutine = CoroutineUtil.Instance.WaitPerSecond(seconds, -1, 1, isReal, left => tell((int)left));
    }

    private void StopCounting()
    {
        CoroutineUtil.Instance.Stop(countdownRoutine);
        countdownRoutine = null;
    }
}
