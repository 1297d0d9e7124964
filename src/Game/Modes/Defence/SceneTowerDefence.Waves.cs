using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Who comes, and when: each wave at its time, or as soon as nobody of the former ones is left.
public sealed partial class SceneTowerDefence
{
    /// <summary>Whoever comes here sees the whole place.</summary>
    private const float MarchersSight = 100;

    private const float FirstWaveDelay = 1;

    /// <summary>They run for so many seconds, so many times as fast as they walk: nobody waits for them, and who is done with a wave is done earlier.</summary>
    private const float RunSeconds = 5, RunSecondsEarly = 4, Run = 1.7f;

    /// <summary>Their first ones are so many paces on their way already when one gets to see them.</summary>
    private const float HeadStart = 8;

    /// <summary>A player who is done with a wave before its time doesn't wait for the next: it has such a part of its way behind it. In the first two chapters it is less.</summary>
    private const float Sooner = 0.3f, SoonerEarly = 0.15f;

    /// <summary>They come side by side, so many in a row.</summary>
    private const int Abreast = 3;
    private const float Gap = 0.9f;

    public int currentWaveId = 1, maxWaveId = 1;

    /// <summary>Who has come and isn't calm yet.</summary>
    public List<CharacterState> monsterList = [];

    [NotContent] public Dictionary<int, TowerDefenceMonsterNode> monsterDataDict = [];

    /// <summary>Where each line begins.</summary>
    private readonly List<SceneObject> monsterParentList = [];

    /// <summary>The faces of all who will come, in their order.</summary>
    public IEnumerable<string> Coming => monsterDataDict.Values.OrderBy(static row => row.waveId)
        .SelectMany(static row => new[] { row.monsterDataLine1, row.monsterDataLine2, row.monsterDataLine3 }).SelectMany(static line => line ?? [])
        .Select(static foe => Tables.Row<MonsterAttrNode>(foe.id)?.icon_name ?? "").Where(static face => face.Length > 0).Distinct();

    /// <summary>Sends a wave. Those of the former ones who are still there go on fighting.</summary>
    public void StartWave(int wave)
    {
        if (isDungeonsEnd || !monsterDataDict.TryGetValue(wave, out var row))
            return;
        currentWaveId = wave;
        if (campers == null)
        {
            Screen.RefreshWave(row.leftTime, wave, maxWaveId);
            PointOut(wave);
        }

        if (Camp != null)
            ShowHealth(Camp);
        var gone = IsAnybodyLeft || !CharacterManager.IsSteered ? 0 : StoryRules.IsEarly ? SoonerEarly : Sooner;
        CreateMonsterGo(row.monsterDataLine1, 0, gone);
        CreateMonsterGo(row.monsterDataLine2, 1, gone);
        CreateMonsterGo(row.monsterDataLine3, 2, gone);
        Introduce(row);
    }

    /// <param name="isByHand">Those of a player who steers a small camp.</param>
    private void TakeWaves(bool isByHand)
    {
        monsterDataDict = RowsOf<TowerDefenceMonsterNode>(row => row.sceneId == GameLibrary.dungeonId && row.isByHand == isByHand).ToDictionary(static row => row.waveId);
        maxWaveId = monsterDataDict.Count;
    }

    /// <summary>Shows where a wave comes from, as seen by the player's hero.</summary>
    public void PointOut(int wave)
    {
        if (isDungeonsEnd || !monsterDataDict.TryGetValue(wave, out var row))
            return;
        var from = Steered?.Object.Position ?? PostOf(0);
        for (var i = 0; i < monsterParentList.Count; i++)
            Screen.view?.PointLine(i, monsterParentList[i].Position - from);
        Screen.view?.ShowLines(row.monsterDataLine1 is not null, row.monsterDataLine2 is not null, row.monsterDataLine3 is not null);
    }

    private bool IsAnybodyLeft => monsterList.Exists(static unit => unit.IsStanding());

    private void CreateMonsterParent()
    {
        foreach (var row in monsterConfig)
            monsterParentList.Add(CreateGO($"MonsterParent{monsterParentList.Count + 1}", row.modelPos, row.modelRot, Object));
    }

    private void CreateMonsterGo(List<TowerDefenceMonsterData>? entries, int line, float gone)
    {
        if (entries is null || monsterParentList.ElementAtOrDefault(line) is not { } origin)
            return;
        if ((campers != null ? ToFireside(origin.Position) : currentWaveId == 1 ? HeadStart : gone * BattleUtil.V3ToV2Dis(origin.Position, PostOf(0))) is > 0 and var ahead)
            origin = CreateGO("HeadStart", new Vector3(0, 0, ahead), 0, origin);
        var places = PlacesOn(origin, entries.Sum(static entry => entry.count));
        var next = 0;
        foreach (var entry in entries)
        {
            for (var i = 0; i < entry.count; i++, next++)
            {
                places[next].OnCreatMonster = (made, data) => Welcome(made, data, entry.attackType);
                if (campers != null && currentWaveId == maxWaveId)
                    LetGuestEnter(places[next], entry);
                else
                    places[next].PropCreatMonster(entry.id, entry.level, 1, 1, "");
            }
        }
    }

    /// <summary>Places on which nobody stands, and as many new ones as it takes.</summary>
    private static List<SpawnMonster> PlacesOn(SceneObject origin, int count)
    {
        var places = origin.Children.Where(static place => place.ChildCount == 0)
            .Select(static place => place.GetComponent<SpawnMonster>()).OfType<SpawnMonster>().Take(count).ToList();
        while (places.Count < count)
        {
            var number = origin.ChildCount;
            var place = new Vector3((number % Abreast - (Abreast - 1) / 2f) * Gap, 0, -Gap * (number / Abreast));
            places.Add(CreateGO("SpawnMonster", place, 0, origin).AddComponent<SpawnMonster>());
        }

        return places;
    }

    private void Welcome(SceneObject made, CharacterData data, TDMonsterAttackType attack)
    {
        made.GetComponent<TDMonsterAI>()?.SetAttackType(attack);
        made.GetComponent<TDBossAI>()?.SetAttackType(attack);
        data.sight = MarchersSight;
        var unit = made.GetComponent<CharacterState>()!;
        NoteBoss(made, data);
        monsterList.Add(unit);
        unit.OnDead += EnemyDeadHandle;
        if (campers != null && unit.state == Modestatus.Boss)
        {
            Strengthen(unit);
            return;
        }

        if (campers != null)
            made.LocalScale *= Larger;
        unit.Haste = Run;
        unit.CallLater(() => unit.Haste = 1, StoryRules.IsEarly ? RunSecondsEarly : RunSeconds);
    }

    private void EnemyDeadHandle(CharacterState dead)
    {
        monsterList.Remove(dead);
        Kindle(Grows);
        if (IsDecided || IsAnybodyLeft && !(dead == bossCs && CharacterManager.IsSteered)) // on auto each of them is fought to the end
            return;
        GameDebug.Log("所有敌人已经清理完毕", DebugLevel.None);
        if (currentWaveId < maxWaveId)
        {
            if (campers != null)
                Rest();
            else
                Screen.RechargeTime();
            return;
        }

        Screen.Exit(); // whoever cheers has the picture for themselves
        EndWithFall(bossCs.Alive());
    }
}
