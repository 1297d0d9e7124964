using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The player's heroes at the edge of the screen: a tap steers another one.</summary>
public sealed partial class UIManyPeople : Component
{
    private const float OthersSize = 0.85f, FadeSeconds = 0.4f;
    private const int AfterMoveText = 102011;

    public static UIManyPeople? instance;

    /// <summary>One for each hero of the team.</summary>
    public UIDungeonHeroIcon[] mAllHeroIcon = [];
    public BuffIconMgr[] mAllBuffIcon = [];

    private bool isCanReborn;
    private float details = 1;

    /// <summary>Who was chosen while the steered hero was busy, whom they relieve, and from which move.</summary>
    private int awaited = -1;
    private CharacterState? relieved;
    private SkillStatus move;

    /// <summary>The fallen may be called back now.</summary>
    public bool IsCanReborn
    {
        get => isCanReborn;
        set
        {
            isCanReborn = value;
            foreach (var icon in mAllHeroIcon)
            {
                if (!icon.PlayerIsAlive)
                    icon.SetState(value);
            }
        }
    }

    /// <summary>Marks the hero whom the player steers, and steers them if asked.</summary>
    public void SetMainPlayer(int index, bool isChange)
    {
        if (SceneBaseManager.instance.Alive() is { } scene)
        {
            if (!scene.CanChangeControllerPlayer(index))
            {
                if (isChange)
                    Await(index);
                return;
            }

            if (isChange)
                Steer(scene, index);
        }

        for (var i = 0; i < mAllHeroIcon.Length; i++)
        {
            mAllHeroIcon[i].SetHPBarColor(i == index);
            mAllHeroIcon[i].Object.LocalScale = new System.Numerics.Vector3(i == index ? 1 : OthersSize);
        }
    }

    /// <summary>Whoever is chosen in the middle of a move comes right after it.</summary>
    private void Await(int index)
    {
        if (awaited < 0)
            CharacterManager.GetOrCreate().ShowTip(TI18N.GetLang(AfterMoveText));
        (awaited, relieved, move) = (index, CharacterManager.playerCS, CharacterManager.playerCS.Alive()?.pm.Alive()?.GetCurrentState() ?? SkillStatus.idle);
    }

    private void TakeAwaited()
    {
        if (awaited < 0)
            return;
        if (relieved.Alive() is not { isDie: false, pm: { } motion } || relieved != CharacterManager.playerCS || SceneBaseManager.instance.Alive() is not { isDungeonsEnd: false } scene)
        {
            awaited = -1;
        }
        else if (motion.GetCurrentState() != move || scene.CanChangeControllerPlayer(awaited))
        {
            var next = awaited;
            Steer(scene, next);
            SetMainPlayer(next, false);
        }
    }

    private void Steer(SceneBaseManager scene, int index)
    {
        awaited = -1;
        scene.ChangeControllerPlayer(index, true);
        FightSounds.Say("hero-changes");
    }

    /// <summary>Calls a fallen hero back. In lanes they come by themselves.</summary>
    public static void HeroReborn(int index)
    {
        if (SceneBaseManager.instance.Alive() is { Kind.IsMatch: false } scene)
            scene.HeroReborn(index);
    }

    public bool CheckAllHeroState() => Array.Exists(mAllHeroIcon, static icon => !icon.PlayerIsAlive);

    protected override void OnCreated()
    {
        instance = this;
        foreach (var icon in mAllHeroIcon)
            icon.Object.Active = false; // until there is a hero
    }

    protected override void OnFrame()
    {
        TakeAwaited();
        if (GetComponent<Panel>() is { } panel)
            panel.Alpha = Maths.MoveTowards(panel.Alpha, FightTouch.IsDecided ? 0 : 1, Time.RealDelta / FadeSeconds);
        details = Maths.MoveTowards(details, FightTouch.IsInTheThick ? 0 : 1, Time.RealDelta / FadeSeconds);
        foreach (var icon in mAllHeroIcon)
            icon.ShowDetails(details);
    }
}
