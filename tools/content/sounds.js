module.exports={plan:()=>({jobs:[],index:()=>({})})}
