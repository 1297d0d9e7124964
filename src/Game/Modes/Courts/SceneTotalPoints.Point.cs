using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// What happens at the point: who wins it over, who scores, when the battle ends; and the other side's heroes.
public partial class SceneTotalPoints
{
    private const string Lines = "Effect/Prefabs/Monster/zhandian/", RedLine = "ZD_nengliangxian_hong1",
        BlueLine = "ZD_nengliangxian_lan1";
    private const int Most = 3;

    /// <summary>How near one stands to win the point over.</summary>
    private const float mMaxDis = 1.6f;

    /// <summary>Each hero moves the bar by this share with each beat; from a share on, the point is theirs.</summary>
    private const float Push = 0.01f, Holds = 0.6f, Beat = 0.5f;

    /// <summary>Seconds in which a player has to begin with more than blows.</summary>
    private const float ToBegin = 3;
    private const int PointsToWin = UITowerPoint.PointsToWin;

    private static readonly Colour Nobodys = Colour.White;

    public bool IsGameOver { get; private set; }

    private readonly EffectPlayer?[] blueEffects = new EffectPlayer?[Most], redEffects = new EffectPlayer?[Most];
    private float addEnergyTime;

    /// <summary>Until the ropes fall; who has something to say first does so.</summary>
    private float ropesSeconds = 3;

    protected override void OnFrame()
    {
        base.OnFrame();
        if (IsGameOver || isDungeonsEnd || Tower == null || UITowerPoint.mInstance.Alive() is not { } score)
            return;
        KeepPace(mCurHero);
        if (ropesSeconds > 0 && !isTaskDialoging && (ropesSeconds -= Time.Delta) <= 0)
        {
            LowerRopes(BlockWall, block_Red);
            SceneUIManager.instance.Alive()?.TellStart(0);
            ExpectLead(ToBegin);
        }

        if (!isHeld && (addEnergyTime += Time.Delta) > Beat)
        {
            addEnergyTime = 0;
            WinOver(score);
        }

        PlayWithSacks(score);
        for (var i = 0; i < Most; i++)
        {
            ShowLine(blueEffects[i], mCurHero.ElementAtOrDefault(i));
            ShowLine(redEffects[i], mEnemyHero.ElementAtOrDefault(i));
        }

        if (score.currBlueScore > PointsToWin)
            End(true);
        else if (score.currRedScore > PointsToWin || score.IsTimeUp)
            End(false);
    }

    /// <summary>Who stands at the point stays there, whatever the player strikes or casts at: holding it is what wins.</summary>
    public override bool LeadsAway(CharacterState hero, CharacterState foe) => IsAtPoint(hero) && !IsAtPoint(foe);

    private static void Keep(CharacterState? unit)
    {
        if (unit != null && unit.GetComponent<BasePlayerAI>() is { } mind)
            mind.Enabled = false;
    }

    /// <summary>
    /// Each hero at the point pulls the bar to their side. Whoever is there alone takes it, and who has it scores, but not for a
    /// player with heavy hands.
    /// </summary>
    private void WinOver(UITowerPoint score)
    {
        var (own, others, holder) = (mCurHero.Count(IsAtPoint), mEnemyHero.Count(IsAtPoint), score.OccuState);
        if (own != others)
            score.Push((own - others) * Push);
        if (own > 0 && others == 0 && score.BlueShare > Holds)
            score.OccuState = 1;
        else if (others > 0 && own == 0 && score.RedShare > Holds)
            score.OccuState = -1;
        if (score.BlueShare <= Holds && score.RedShare <= Holds)
            score.OccuState = 0;
        if (score.OccuState == 1 && isLed)
            score.RefreshBlueUI(1);
        else if (score.OccuState == -1)
            score.RefreshRedUI(1);
        if (score.OccuState != holder && score.OccuState != 0)
            FightSounds.Say(score.OccuState == 1 ? "point-taken" : "point-lost");
        ShowHolder(score.OccuState);
    }

    private bool IsAtPoint(CharacterState? unit) =>
        unit.IsStanding() && Vector3.Distance(unit.Object.Position, Tower!.Position) < mMaxDis;

    /// <summary>The post takes the colour of whoever holds it.</summary>
    private void ShowHolder(int side)
    {
        if (Tower!.Find("zhandian") is not { } post)
            return;
        if (side != 0)
            Dye(post, side == 1 ? 1u : 0);
        else if (post.GetComponent<ModelRenderer>() is { } skin)
            skin.Tint = Nobodys;
    }

    private void End(bool isWon)
    {
        IsGameOver = true;
        WinCondition(isWon, false);
        mCurHero.ForEach(Keep);
        mEnemyHero.ForEach(Keep);
    }

    /// <summary>Prepares a line from each hero to the point, for as long as they stand there.</summary>
    private void BeginLines()
    {
        if (Tower.Alive()?.Find("Hit") is not { } goal)
            return;
        var parent = new SceneObject("EffectParent", Object);
        for (var i = 0; i < Most; i++)
            (blueEffects[i], redEffects[i]) = (Make(BlueLine), Make(RedLine));

        EffectPlayer? Make(string name)
        {
            if (Resource.CreatPrefabs(name, parent, Vector3.Zero, Lines) is not { } line
                || line.GetComponentBelow<EffectPlayer>(withInactive: true) is not { } player)
                return null;
            line.Active = false;
            player.Target = goal;
            return player;
        }
    }

    private void ShowLine(EffectPlayer? line, CharacterState? unit)
    {
        if (line == null)
            return;
        var isThere = IsAtPoint(unit);
        if (isThere && unit!.mHitPoint != null)
            line.Object.Position = unit.mHitPoint.Position;
        line.Object.Active = isThere;
    }

    /// <summary>Brings the hero of a row to their home; null when there is no such model.</summary>
    private CharacterState? CreateEnemyHero(int index)
    {
        var row = enemyPlayerList[index];
        var data = new MonsterData(row.modelID, (int)row.modellvl) { lvlRate = row.modellvl, state = Modestatus.NpcPlayer };
        if (CreateEnemyPos(row, Object) is not { } place || CreateBattleHero(data, place) is not { } unit)
            return null;
        unit.AddHpBar(false);
        ShowOnMap(unit);
        unit.Object.GetOrAddComponent<TotalFight_EnemyAI>().heroIndex = index;
        unit.OnDead += dead => OnEnemyHeroDead(dead, index);
        unit.OnDamageBy += UseChance;
        return unit;
    }

    private void OnEnemyHeroDead(CharacterState dead, int index)
    {
        TellOf(dead);
        mEnemyHero[index] = null;
        if (mEnemyHero.TrueForAll(static hero => !hero.IsStanding()))
            ememyAcedCount++;
        CDTimer.GetInstance().AddCD(ReturnSeconds, (_, _) =>
        {
            if (this != null && !IsGameOver)
                mEnemyHero[index] = CreateEnemyHero(index);
        });
    }
}
