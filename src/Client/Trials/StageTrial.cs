using System.Globalization;
using System.Numerics;
using BattleCore;
using Harbour.Engine;
using Harbour.Game;
using PB_StageDatas;
using ProtoBuf;

namespace Harbour.Client;

/// <summary>
/// Plays a stage without its battle, with units that only stand, walk and fall, and tells what fired: client --stage NAME [--seed
/// 3] [--idle]. The player goes from one foe to the next and wears them down, and in between looks into each watched zone.
/// </summary>
public sealed class StageTrial : SceneBaseManager
{
    private const float Patience = 600;
    private const float Reach = 1.5f;

    /// <summary>A tick's way, and how often in a hundred ticks the player strikes.</summary>
    private const float Step = 0.1f;
    private const int Eagerness = 12;

    private const int Health = 100;
    private const int Strike = 25;
    private const int Threshold = 5;

    private readonly List<CharacterState> foes = [];
    private readonly HashSet<SurveyedArea> seen = [];
    private CharacterState hero = null!;
    private int ticks;

    /// <summary>The player only stands there.</summary>
    public bool IsIdle { get; set; }

    /// <summary>When each trigger fired.</summary>
    public List<string> Story { get; } = [];

    public static int Run(string[] args)
    {
        var at = Array.IndexOf(args, "--seed") + 1;
        var seed = at > 0 && at < args.Length ? int.Parse(args[at], CultureInfo.InvariantCulture) : 1;
        Resources.Use(new PackIndex(new Options().Pack));
        using var host = new Host(new HostOptions { Seed = seed });
        LoadTables(host);
        var stage = Play(host, args[0], seed, args.Contains("--idle"));
        Console.WriteLine(string.Join('\n', stage.Story));
        Console.WriteLine(stage switch
        {
            _ when !stage.GetIsEnded() => $"Nobody has won or lost in {Patience} seconds",
            _ when !stage.GetIsAchieved() => $"Lost: {stage.m_strFailInfo}",
            _ when stage.GetStageStar() == 0 => "Won, without a star",
            _ => "Won, with the stars " + string.Join(' ',
                Enumerable.Range(1, 8).Where(star => (stage.GetStageStar() >> (star - 1) & 1) > 0)),
        });
        return stage.GetIsEnded() ? 0 : 1;
    }

    /// <summary>The game as it is once its first screen has loaded, without a server.</summary>
    public static void BeginGame(Host host)
    {
        Web.Use(new NoServer());
        var flow = new SceneObject("StartLoadData");
        flow.KeepAcrossScenes();
        flow.AddComponent<Game.Game>();
        flow.AddComponent<StartLoadData>();
        LoadTables(host);
        host.Run(1);
        Web.Use(null);
    }

    public static void LoadTables(Host host)
    {
        var isLoaded = false;
        JsonDataLoadManager.Instance.StartLoadDatas(() => isLoaded = true);
        host.RunUntil(() => isLoaded);
    }

    /// <summary>Plays a stage of the pack until it ends, or longer than anybody would.</summary>
    public static StageTrial Play(Host host, string name, int seed, bool isIdle = false)
    {
        if (Resources.Load<TextAsset>("mapData/" + name) is not { } file)
            throw new ArgumentException($"The pack has no stage \"{name}\"");
        var stage = new SceneObject(name).AddComponent<StageTrial>();
        stage.IsIdle = isIdle;
        stage.Init(1, Serializer.Deserialize<MapEditConfigData>(new MemoryStream(file.Bytes)), seed);
        host.RunUntil(stage.GetIsEnded, Patience);
        return stage;
    }

    public override CharacterState CreateBattleMonster(MonsterData md, SceneObject parent, bool useLow)
    {
        var unit = new SceneObject($"monster {md.id}", parent).AddComponent<CharacterState>();
        (unit.CharData, unit.currentHp, unit.maxHp) = (md, Health, Health);
        if (md.groupIndex == 0)
            foes.Add(unit);
        return unit;
    }

    public override void Tick()
    {
        ticks++;
        foes.RemoveAll(static foe => foe == null);
        if (!IsIdle && !GetIsEnded())
            Act();
        base.Tick();
    }

    protected override void _PlaceElements()
    {
        SetMsgSenderCallBack((_, message) => Note(message));
        hero = new SceneObject("player").AddComponent<CharacterState>();
        (hero.EditorID, hero.currentHp, hero.maxHp) = (TriggerDefine.PLAYER_EDITOR_ID, Health, Health);
    }

    private void Act()
    {
        var zone = EntityManager.Instance.GetEntities().OfType<SurveyedArea>().FirstOrDefault(z => !seen.Contains(z));
        if (zone != null && zone.ContainsEntity(hero.GetID()))
            seen.Add(zone);
        if (foes.Count == 0)
        {
            if (zone != null)
                Walk(zone.Object.Position, 0);
        }
        else if (Walk(foes[0].Object.Position, Reach) && RandomInt() < Eagerness)
        {
            Hit(foes[0]);
        }
    }

    /// <summary>True when the hero stands close enough.</summary>
    private bool Walk(Vector3 to, float reach)
    {
        var way = to - hero.Object.Position;
        var length = way.Length();
        if (length > reach)
            hero.Object.Position += way * Math.Min(1, Step / length);
        return length <= reach;
    }

    /// <summary>Tells what real units tell, in their order.</summary>
    private void Hit(CharacterState foe)
    {
        var (id, unit) = (foe.EditorID, foe.GetID());
        var before = foe.currentHp;
        foe.currentHp -= Strike;
        EditorEvent_EntityHPDrop.GetPtr().Set(id, unit).Raise(id);
        for (var health = before - Threshold; health >= foe.currentHp; health -= Threshold)
            EditorEvent_EntityHPDrop5At100.GetPtr().Set(id, unit).Raise(id);
        if (foe.currentHp > 0)
            return;
        foes.Remove(foe);
        foe.isDie = true;
        EditorEvent_EnityDied.GetPtr().Set(id, unit).Raise(id);
        EntityDieEvent.GetPtr().Set(unit, hero.GetID()).Raise(unit);
    }

    private void Note(NotifyClientMessage message)
    {
        if (message is MessageTriggerNodeExecBegin { m_CallerNodeId: 0 } step)
            Story.Add($"{GameTime.TickToRealTime(ticks):0.00} {GetMapData().triggerDatas.Find(t => t.id == step.m_TriggerId)!.name}");
    }

    /// <summary>The game asks at its start which versions may play. Here any may.</summary>
    private sealed class NoServer : HttpMessageHandler
    {
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken) =>
            Task.FromResult(new HttpResponseMessage { Content = new StringContent("{}") });
    }
}
