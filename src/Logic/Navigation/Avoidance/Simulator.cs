using System.Collections.Generic;
using K.Logic;

namespace RVO;

/// <summary>
/// Keeps moving units from running into each other. Each <see cref="Agent"/> stands for a unit. RVO means reciprocal velocity obstacles: if
/// two agents approach each other, both give way, unless one is heavier.
/// </summary>
public sealed class Simulator
{
    public const int AgentCapacity = 300;

    /// <summary>Squared distance within which <see cref="revisionNonOverlapPos"/> looks for the nearest agent.</summary>
    private const float SamePlaceDistSq = 0.01f;
    private const float FanOutStep = 0.1f;

    public List<Agent> agents_ = null!;
    public List<Obstacle> obstacles_ = null!;
    private readonly HashSet<int> removedAgentUniqueIds;
    private readonly List<Line> orcaLines = new(64);
    private readonly List<Line> projLines = new(64);
    public KdTree kdTree_ = null!;
    private double step;
    private int curTickPosRevisionCounter;
    private Agent? defaultAgent;
    private int workers;
    private double globalTime;

    public Simulator()
    {
        removedAgentUniqueIds = new HashSet<int>();
        Clear();
    }

    public void Clear()
    {
        agents_ = new List<Agent>(AgentCapacity);
        defaultAgent = null;
        kdTree_ = new KdTree();
        obstacles_ = new List<Obstacle>();
        globalTime = 0.0;
        removedAgentUniqueIds.Clear();
        workers = 0;
        step = GameConfig.Instance.DeltaTimePerOneFrame_HighFrame;
        setAgentDefaults(20.0, 5, 1.0, 1.0, 1.0, 1.0, Vector2.ZERO);
    }

    public void setAgentDefaults(
        double neighborDist,
        int maxNeighbors,
        double timeHorizon,
        double timeHorizonObst,
        double radius,
        double maxSpeed,
        Vector2 velocity
    )
    {
        defaultAgent ??= new Agent();
        Fill(defaultAgent, neighborDist, maxNeighbors, timeHorizon, timeHorizonObst, radius, maxSpeed, velocity);
    }

    private static void Fill(
        Agent agent,
        double neighborDist,
        int maxNeighbors,
        double timeHorizon,
        double timeHorizonObst,
        double radius,
        double maxSpeed,
        Vector2 velocity
    )
    {
        agent.neighborDist_ = neighborDist;
        agent.maxNeighbors_ = maxNeighbors;
        agent.timeHorizon_ = timeHorizon;
        agent.timeHorizonObst_ = timeHorizonObst;
        agent.radius_ = radius;
        agent.maxSpeed_ = maxSpeed;
        agent.velocity_ = velocity;
    }

    public void setTimeStep(double timeStep) => step = timeStep;

    public void SetNumWorkers(int numWorkers) => workers = numWorkers;

    public int addAgent(
        Vector2 position,
        double neighborDist,
        int maxNeighbors,
        double timeHorizon,
        double timeHorizonObst,
        double radius,
        double maxSpeed,
        Vector2 velocity
    )
    {
        Agent agent = new() { id_ = agents_.Count, pos = position };
        Fill(agent, neighborDist, maxNeighbors, timeHorizon, timeHorizonObst, radius, maxSpeed, velocity);
        agents_.Add(agent);
        return agent.id_;
    }

    /// <summary>
    /// Adds an obstacle and returns the index of its first corner, or -1 if there are fewer than two corners. The corners have to run
    /// counter-clockwise around the closed area.
    /// </summary>
    public int addObstacle(IList<Vector2> vertices, int layerBit)
    {
        if (vertices.Count < 2)
            return -1;

        int first = obstacles_.Count;
        for (int i = 0; i < vertices.Count; i++)
        {
            Vector2 point = vertices[i];
            Vector2 next = vertices[(i + 1) % vertices.Count];
            Vector2 previous = vertices[(i + vertices.Count - 1) % vertices.Count];
            obstacles_.Add(
                new Obstacle
                {
                    id_ = obstacles_.Count,
                    point_ = point,
                    direction_ = RVOMath.normalize(next - point),
                    convex_ = vertices.Count == 2 || RVOMath.leftOf(previous, point, next) >= 0.0,
                    groundLayerBit_ = layerBit,
                }
            );
        }
        for (int i = 0; i < vertices.Count; i++)
        {
            Obstacle obstacle = obstacles_[first + i];
            obstacle.next_ = obstacles_[first + (i + 1) % vertices.Count];
            obstacle.next_.previous_ = obstacle;
        }
        return first;
    }

    public void processObstacles() => kdTree_.BuildObstacleTree(obstacles_);

    public double doStep()
    {
        curTickPosRevisionCounter = 0;
        kdTree_.BuildAgentTree(agents_);
        for (int i = 0; i < agents_.Count; i++)
        {
            Agent agent = agents_[i];
            if (agent.IsStillAtRest())
                continue;
            agent.ComputeNeighbors(kdTree_);
            agent.ComputeNewVelocity(step, orcaLines, projLines);
            agent.NoteRest();
        }
        for (int i = 0; i < agents_.Count; i++)
            agents_[i].Update(step);
        globalTime += step;
        return globalTime;
    }

    public Agent GetAgent(int agentNo) => agents_[agentNo];

    public Vector2 getAgentPosition(int agentNo) => agents_[agentNo].pos;

    public Vector2 getAgentVelocity(int agentNo) => agents_[agentNo].velocity_;

    public Vector2 getAgentPrefVelocity(int agentNo) => agents_[agentNo].prefVelocity_;

    public int getAgentNumAgentNeighbors(int agentNo) => agents_[agentNo].agentNeighbors_?.Count ?? 0;

    public int getAgentAgentNeighbor(int agentNo, int neighborNo) => agents_[agentNo].agentNeighbors_![neighborNo].Value.id_;

    public void setAgentPosition(int agentNo, Vector2 position) => agents_[agentNo].pos = position;

    public void setAgentMaxSpeed(int agentNo, double maxSpeed) => agents_[agentNo].maxSpeed_ = maxSpeed;

    public void setAgentMaxNeighbors(int agentNo, int maxNeighbors) => agents_[agentNo].maxNeighbors_ = maxNeighbors;

    public void setAgentRadius(int agentNo, double radius) => agents_[agentNo].radius_ = radius;

    public void setAgentTimeHorizon(int agentNo, double timeHorizon) => agents_[agentNo].timeHorizon_ = timeHorizon;

    public void setAgentTimeHorizonObst(int agentNo, double timeHorizonObst) => agents_[agentNo].timeHorizonObst_ = timeHorizonObst;

    public void setAgentPrefVelocity(int agentNo, Vector2 prefVelocity) => agents_[agentNo].SetPreferredVelocity(prefVelocity);

    public void RemoveAgent(int agentNo)
    {
        if (agentNo < 0 || agentNo >= agents_.Count)
            return;
        removedAgentUniqueIds.Add(agents_[agentNo].uniqueId_);
        agents_.RemoveAt(agentNo);
        for (int i = agentNo; i < agents_.Count; i++)
            agents_[i].id_ = i;
    }

    /// <summary>Removes the agents that have left in this frame from the neighbour lists of the others.</summary>
    public void LateUpdateProcess()
    {
        if (removedAgentUniqueIds.Count == 0)
            return;
        for (int i = 0; i < agents_.Count; i++)
        {
            List<KeyValuePair<double, Agent>>? neighbors = agents_[i].agentNeighbors_;
            for (int j = (neighbors?.Count ?? 0) - 1; j >= 0; j--)
            {
                if (removedAgentUniqueIds.Contains(neighbors![j].Value.uniqueId_))
                    neighbors.RemoveAt(j);
            }
        }
        removedAgentUniqueIds.Clear();
    }

    /// <summary>
    /// Moves a new unit's position aside if an agent stands exactly there, because two agents at the same position could stay together for
    /// good. The new units of a frame go in different directions: +x, +z, -x and -z in turn, and then farther. If one of that agent's
    /// neighbours stands at the new position, the position also moves in the next direction.
    /// </summary>
    public void revisionNonOverlapPos(ref K.Vector3 pos)
    {
        Agent? nearest = null;
        float nearestDistSq = SamePlaceDistSq;
        for (int i = 0; i < agents_.Count; i++)
        {
            float dx = (float)agents_[i].pos.x_ - pos.x;
            float dz = (float)agents_[i].pos.y_ - pos.z;
            float distSq = dx * dx + dz * dz;
            if (distSq < nearestDistSq)
            {
                nearestDistSq = distSq;
                nearest = agents_[i];
            }
        }
        if (nearest == null || !StandsAt(nearest, pos.x, pos.z))
            return;

        float x = pos.x;
        float z = pos.z;
        do
        {
            float distance = FanOutStep * (curTickPosRevisionCounter / 4 + 1);
            switch (curTickPosRevisionCounter % 4)
            {
                case 0:
                    x = pos.x + distance;
                    break;
                case 1:
                    z = pos.z + distance;
                    break;
                case 2:
                    x = pos.x - distance;
                    break;
                default:
                    z = pos.z - distance;
                    break;
            }
            curTickPosRevisionCounter++;
        } while (HasNeighborAt(nearest, x, z));
        pos.x = x;
        pos.z = z;
    }

    private static bool StandsAt(Agent agent, float x, float z) => agent.pos.x_ == x && agent.pos.y_ == z;

    private static bool HasNeighborAt(Agent agent, float x, float z)
    {
        for (int i = 0; i < (agent.agentNeighbors_?.Count ?? 0); i++)
        {
            if (StandsAt(agent.agentNeighbors_![i].Value, x, z))
                return true;
        }
        return false;
    }

    /// <summary>
    /// Returns true if no edge of an obstacle blocks a disc that moves from q1 to q2. Otherwise <paramref name="intersect"/> is roughly
    /// where one of the blocking edges stops it. An edge is checked only if the line through it separates q1 and q2, so the disc can still
    /// touch a wall at q2.
    /// </summary>
    public bool queryVisibility(K.Vector2 q1, K.Vector2 q2, float radius, out K.Vector2 intersect)
    {
        Vector2 contact = Vector2.ZERO;
        bool visible = kdTree_.QueryVisibility(new Vector2(q1.x, q1.y), new Vector2(q2.x, q2.y), radius, ref contact);
        intersect = new K.Vector2((float)contact.x_, (float)contact.y_);
        return visible;
    }
}
